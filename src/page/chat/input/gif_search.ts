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

/** The GIFs that match `words`; the popular ones if it is empty. */
const gifsFor = (words: string) =>
  new PagedList<GifBean>(
    async (page) => ({ records: await GifRepository.search(words, (page - 1) * PAGE) }),
    ({ id }) => id,
    PAGE,
  )

/** Shows popular GIFs, and searches for others. */
export class GifSearch extends Controller {
  readonly words = new TextField()
  /** Each search gets its own list. Otherwise, a failed search would show the results of the one before. */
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
