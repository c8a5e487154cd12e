import { type GifBean, GifRepository } from '@/api/chat/gif_repository'
import { PagedList } from '@/common/lists/paged_list'
import { Controller } from '@/kernel/controller'
import { reportError } from '@/kernel/logger'
import { TextField } from '@/kernel/text_field'

declare module '@/kernel/locator' {
  interface Controllers {
    GifSearch: GifSearch
  }
}

const PAGE = 24
const PAUSE = 400

/** What is popular, and what the player looks for. */
export class GifSearch extends Controller {
  readonly words = new TextField()
  readonly gifs = new PagedList<GifBean>(
    async (page) => ({ records: await GifRepository.search(this.words.text.trim(), (page - 1) * PAGE) }),
    ({ id }) => id,
    PAGE,
  )
  private _stop = () => {}

  override onInit() {
    this.load()
    this.watch(
      () => this.words.text.trim(),
      () => {
        this._stop()
        this._stop = this.after(PAUSE, this.load)
      },
    )
  }

  load = () => {
    this.gifs.scrollController.jumpTo(0)
    this.gifs.load().catch(reportError)
  }
}
