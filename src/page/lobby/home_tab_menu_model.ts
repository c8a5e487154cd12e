import type { HomeTabMenuBeanIconType } from '@/api/lobby/home_tabmenu_bean'

/** One tab as both menus draw it. */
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
