import { id, list, number, of, record, text } from '@/kernel/record'
import { GameRecommendBean, HomeMerchantsBean } from './home_game_bean'

export class GameSearchTagBean extends record({
  tagId: id,
  tabSlug: text,
  /** Picture addresses of some games with this tag, separated by commas. */
  gameImgs: text,
  gameCount: number,
}) {}

export class GameSearchTagDataVOS extends record({
  tabCount: number,
  gameSearchTagDataVOS: list(of(GameSearchTagBean)),
}) {}

export class GameMerchantList extends record({
  merchantCount: number,
  merchantList: list(of(HomeMerchantsBean)),
}) {}

/** The results of a search. Each list has a single entry, which holds all results of its kind. */
export class GameSearchDataBean extends record({
  game: list(of(GameRecommendBean)),
  merchant: list(of(GameMerchantList)),
  tag: list(of(GameSearchTagDataVOS)),
}) {}

export class SearchHotwordBean extends record({
  hotWordsOne: text,
  hotWordsTwo: text,
  hotWordsThree: text,
  hotWordsFour: text,
  hotWordsFive: text,
  hotWordsSix: text,
  hotWordsSeven: text,
  hotWordsEight: text,
  hotWordsNine: text,
  hotWordsTen: text,
}) {}
