import { State } from '@/kernel/controller'

/** What the header and the footer of a refreshable list show; it outlives the list's view. */
export class RefreshController extends State {
  header: 'rest' | 'refreshing' | 'completed' | 'failed' = 'rest'
  footer: 'more' | 'loading' | 'failed' | 'end' = 'more'

  refreshCompleted() {
    this.header = 'completed'
  }
  refreshFailed() {
    this.header = 'failed'
  }

  /** More rows may follow. */
  loadComplete() {
    this.footer = 'more'
  }
  loadFailed() {
    this.footer = 'failed'
  }
  loadNoData() {
    this.footer = 'end'
  }

  /** Shows the header while `action` runs. An action that reports nothing itself has completed when it ends. */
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

  /** The same for the footer. Unless `action` tells that more may follow, that was all. */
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
