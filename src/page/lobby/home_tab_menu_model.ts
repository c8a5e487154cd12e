import type { HomeTabMenuBeanIconType } from '@/api/lobby/home_tabmenu_bean'

/** A tab of the lobby. Both menus use it: the large one with pictures, and the small one in the pinned header. */
export class HomeTabMenuModel {
  readonly isLocalPath: boolean

  constructor(
    readonly badge: string,
    readonly normalIcon: string,
    readonly highlightIcon: string,
    readonly name: string,
    readonly iconType: HomeTabMenuBeanIconType,
    { isLocalPath = true } = {},
  ) {
    this.isLocalPath = isLocalPath
  }
}
