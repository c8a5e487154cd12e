/*
 * Turns the server's pop-up records into beans. The readers given to `record` handle the single
 * fields; the constructor of `HomePopupBean` then converts `specificInfo` and `siteConfig`, which
 * need a second step. The getters fill gaps for the display, such as a missing sort number or a
 * name that isn't translated.
 */
import { readJson } from '@/kernel/json'
import { id, list, map, number, of, record, text, truth, type Reader } from '@/kernel/record'
import { Application } from '@/session/application'
import { rowsOf } from '@/network/call_api'

/** What a pop-up, a banner or a promotion opens. */
export enum HomePopupPromotionEnum {
  /**
   * The codes count up from here to 12 for `TURNSPIN`, so an entry put in the middle would shift
   * all those after it.
   */
  LINK = 1,
  FRONT_PAGE,
  VIP_INTERFACE,
  REFER_EARN_INTERFACE,
  BONUS_CENTER,
  JACKPOT_INTERFACE,
  WALLET,
  PERSONAL_CENTER,
  SINGLE_GAME,
  MERCHANT_GAME_INTERFACE,
  TAG_GAME,
  TURNSPIN,
}

export function promotionOf(code: number): HomePopupPromotionEnum {
  const kind = Math.trunc(code)
  // A numeric enum also has its numbers as keys, so `in` tests the code: 9.7 is cut to 9 and gives
  // `SINGLE_GAME`, while 0, 13 or NaN gives `LINK`.
  return kind in HomePopupPromotionEnum ? kind : HomePopupPromotionEnum.LINK
}

const promotion: Reader<HomePopupPromotionEnum | null> = (json, key) => {
  const code = number(json, key)
  // A missing code stays `null` and doesn't turn into `LINK` as an unknown one does.
  return code === null ? null : promotionOf(code)
}

export class HomePopupNameList extends record({ language: text, name: text }) {}

export class HomePopupSpecificInfo extends record({
  baseId: number,
  slug: text,
  gameCode: text,
  gameName: text,
  gameConfig: text,
  gameMerchantId: text,
  gameMerchantName: text,
  gameMerchantSlug: text,
  icon: text,
  img: text,
  killRate: text,
  status: number,
  weight: number,
  tagSlug: text,
  jumpType: text,
  bonusRatio: text,
}) {}

/** A link in the pop-up that lists information about the site. */
export class HomePopupSite extends record({
  key: text,
  sort: number,
  link: text,
  icon: text,
  status: truth,
  count: number,
  nameList: list(of(HomePopupNameList)),
}) {
  get sortIntValue() {
    return Math.trunc(this.sort ?? 0)
  }

  get name() {
    const names = this.nameList ?? []
    const own = names.find(({ language }) => language === Application.languageCode())
    // Without an entry in the app's language the first one is used. An entry that is found but has
    // no name gives an empty text, not the first name.
    return (own ?? names[0])?.name ?? ''
  }
}

const PopupFields = record({
  /** What the pop-up shows: 3 links with information about the site, 5 a picture, 6 a bonus activity. */
  type: number,
  activityType: number,
  sort: number,
  closeType: number,
  saveType: number,
  loginTypes: text,
  id,
  promotion,
  icon: text,
  mobileImg: text,
  url: text,
  displayPage: number,
  pushFrequency: number,
  pushConfig: number,
  popupName: text,
  /** Details of what the pop-up opens. For the prize wheel they stay plain JSON, which `TurntableInfo` can read. */
  specificInfo: map as Reader<HomePopupSpecificInfo | Record<string, unknown> | null>,
  siteConfig: text,
  content: list(of(HomePopupNameList)),
})

export class HomePopupBean extends PopupFields {
  readonly siteList: HomePopupSite[]

  constructor(values?: ConstructorParameters<typeof PopupFields>[0]) {
    super(values)
    // Both numbers have to match, so bonus activities other than the prize wheel still get a
    // `HomePopupSpecificInfo`. This has to follow `super`, which fills the fields.
    const isWheel = this.type === 6 && this.activityType === 12
    if (this.specificInfo && !isWheel) this.specificInfo = HomePopupSpecificInfo.fromJson(this.specificInfo)
    this.siteList = this.siteConfig ? rowsOf(HomePopupSite, readJson(this.siteConfig)) : []
  }

  get sortIntValue() {
    return Math.trunc(this.sort ?? 0)
  }

  isShowWithIsLogin(isLogin: boolean) {
    // The list holds "1" for players who are logged in and "2" for guests, so "1,2" suits both. If
    // it is missing or empty, the pop-up is shown to nobody.
    return (this.loginTypes ?? '').split(',').includes(isLogin ? '1' : '2')
  }
}
