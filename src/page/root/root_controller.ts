import { RootRepository } from '@/api/root/root_repository'
import { Controller } from '@/kernel/controller'
import { session } from '@/session/session'

declare module '@/kernel/locator' {
  interface Controllers {
    RootController: RootController
  }
}

/** The root page's tabs, and the site configuration that every feature reads. */
export class RootController extends Controller {
  readonly repository = new RootRepository()
  currentIndex = 0

  get hallPlatformBean() {
    return session.site
  }

  override onInit() {
    void this.getHallPlatform()
  }

  async getHallPlatform() {
    try {
      session.site = await this.repository.getHallPlatform(session.user.id)
    } catch {
      this.after(1000, () => void this.getHallPlatform())
    }
  }
}
