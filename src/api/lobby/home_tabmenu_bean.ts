import { readIsoDate } from '@/common/dates/date_texts'
import { any, id, list, number, of, or, record, text, truth } from '@/kernel/record'
import { serverNow } from '@/kernel/server_time'

export type HomeTabMenuBeanIconType = 'svg' | 'gif' | 'png'

export class TabNameList extends record({ language: text, name: text }) {}

/** A place in a live-casino section. It shows a game provider if `videoType` is "merchant", else a game. */
export class ConfigGameTagBaseVideos extends record({ videoSort: number, videoType: text }) {}

const timeOf = (date: string | null) => {
  try {
    return readIsoDate(date ?? '').getTime()
  } catch {
    return Number.NaN
  }
}

/** A tab of the lobby's menu. */
export class HomeTabMenuBean extends record({
  icon: text,
  img: text,
  isMenu: truth,
  /** 1: shown in the menu. */
  lobbyShow: number,
  slug: text,
  id,
  baseId: id,
  tabMenuIcon: text,
  tabMenuMinIcon: any,
  isVideoType: truth,
  displayCycleStartTime: text,
  displayCycleEndTime: text,
  nameList: or(list(of(TabNameList)), undefined),
  configGameTagBaseVideos: or(list(of(ConfigGameTagBaseVideos)), []),
}) {
  /** The server lists the name in the player's language first. */
  get name() {
    return this.nameList?.[0]?.name ?? ''
  }

  get iconType(): HomeTabMenuBeanIconType {
    const [, ending] = /\.(gif|png|jpe?g)$/.exec(this.tabMenuIcon ?? '') ?? []
    return ending === 'gif' ? 'gif' : ending ? 'png' : 'svg'
  }

  get activeIcon() {
    return this.icon?.includes('normal') ? this.icon.replaceAll('normal', 'active') : ''
  }

  get normalIcon() {
    return (this.iconType === 'svg' ? this.icon : this.tabMenuIcon) ?? ''
  }

  /** The icon while the tab is selected. */
  get highlightIcon() {
    return this.iconType === 'svg' ? this.activeIcon : (this.tabMenuIcon ?? '')
  }

  get isBadgeDisplayed() {
    const now = serverNow()
    return timeOf(this.displayCycleStartTime) < now && now < timeOf(this.displayCycleEndTime)
  }

  get badge() {
    const kind = Number(this.tabMenuMinIcon)
    return !this.isBadgeDisplayed ? '' : kind === 1 ? 'HOT' : kind === 2 ? 'NEW' : ''
  }
}
