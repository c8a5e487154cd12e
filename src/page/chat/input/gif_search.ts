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

/** No words: what is popular. */
const gifsFor = (words: string) =>
  new PagedList<GifBean>(
    async (page) => ({ records: await GifRepository.search(words, (page - 1) * PAGE) }),
    ({ id }) => id,
    PAGE,
  )

/** What is popular, and what the player looks for. */
export class GifSearch extends Controller {
  readonly words = new TextField()
  /** Those of one search: should the next one fail, they don't stand there as its answer. */
  gifs = gifsFor('')
  private _stop = () => {}

  override onInit() {
    this.load()
    this.watch(
      () => this.words.text.trim(),
      (words) => {
        this._stop()
        this._stop = this.after(PAUSE, () => {
          this.gifs = gifsFor(words)
          this.load()
        })
      },
    )
  }

  load = () => void this.gifs.load().catch(reportError)
}
