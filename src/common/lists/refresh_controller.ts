import { State } from '@/kernel/controller'

/** The state of the header and the footer of a list that can be refreshed. It is kept when the list's view closes. */
export class RefreshController extends State {
  header: 'rest' | 'refreshing' | 'completed' | 'failed' = 'rest'
  footer: 'more' | 'loading' | 'failed' | 'end' = 'more'

  refreshCompleted() {
    this.header = 'completed'
  }
  refreshFailed() {
    this.header = 'failed'
  }

  /** Call this if there may be more rows. */
  loadComplete() {
    this.footer = 'more'
  }
  loadFailed() {
    this.footer = 'failed'
  }
  loadNoData() {
    this.footer = 'end'
  }

  /** Sets `header` to `refreshing` while `action` runs, and then to `completed` unless `action` has changed it. */
  async refresh(action: () => unknown) {
    this.header = 'refreshing'
    try {
      await action()
    } catch (error) {
      this.refreshFailed()
      throw error
    }
    if (this.header === 'refreshing') this.refreshCompleted()
  }

  /** Sets `footer` to `loading` while `action` runs, and then to `end` unless `action` calls `loadComplete()`. */
  async load(action: () => unknown) {
    this.footer = 'loading'
    try {
      await action()
    } catch (error) {
      this.loadFailed()
      throw error
    }
    if (this.footer === 'loading') this.loadNoData()
  }
}
