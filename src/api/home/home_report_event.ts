/*
 * Sends the analytics events of the home page through `ReportEvent.submit`. The methods differ in
 * the event's name and details, and they share `report`, which discards the result, so a caller
 * can't wait for an event or learn what became of it. Names, keys and fixed values go out exactly
 * as written, so correcting a spelling such as `casion` or `pouup` would change what the server
 * receives.
 */
import { ReportEvent } from '@/api/report/report_event'

/**
 * Without `arg` the second argument is undefined, not an object with an empty `arg`.
 */
const report = (event: string, arg?: Record<string, string | number>) =>
  void ReportEvent.submit(event, arg && { arg })

/** The analytics events of the home page, the game lists and the game search, spelt as the server expects them. */
export class HomeReportEvent {
  /**
   * The members are arrow functions that don't use `this`, so they can be passed on as callbacks
   * without the class.
   */
  static lobbyInto = () => report('lobby_into')
  static refreshListCurrency = () => report('refresh_list_currency')
  static walletClick = (page: string) => report('wallet_click', { page })
  static sidebarClick = (page: string) => report('sidebar_click', { page })
  static hallClick = () => report('hall_click')
  static nonLobbyClick = () => report('non_lobby_click', { type_game: 'Lobby' })
  static gameTagClick = (slug: string) => report('game_tag_click', { slug })
  /**
   * Only the tag varies; the empty texts keep the other three keys present in the event.
   */
  static gameTopicGamesClick = (tag: string) =>
    report('game_topic_games_click', { game_id: '', game_tag: tag, providers: '', all: '' })
  static intoTypeGameMoreClick = () => report('into_type_game_more_click', { page: 'casion' })
  static intoProvidersListMoreClick = (type: string) =>
    report('into_providers_list_more_click', { page: 'casion', type_game: type })
  static pouupProvidersClick = () =>
    report('pouup_providers_click', { providers_game: '', page: 'type_game' })
  static intoProviderTypeChooseProvidersConfirmClick = (page: string) =>
    report('into_provider_type_choose_providers_confirm_click', { page })
  /**
   * Unlike the event before it, this one also carries the chosen providers, and they come before
   * the page.
   */
  static intoProviderpageChooseProvidersConfirmClick = (providers: string, page: string) =>
    report('into_providerpage_choose_providers_confirm_click', { providers_game: providers, page })
  static intoSingleProvidersClick = () => report('into_single_providers_click', { page: 'one_providers' })
  static bannerClick = (bannerId: string) => report('banner_click', { banner_id: bannerId })
  /**
   * All four parameters are plain texts, so the compiler won't notice if a caller swaps two of
   * them.
   */
  static promotionBannerClick = (location: string, bannerId: string, type: string, gameId: string) =>
    report('promotion_banner_click', { location, banner_id: bannerId, type_game: type, game_id: gameId })
  static promotionBannerExposure = (location: string) =>
    report('promotion_banner_exposure', { location, type_game: 'type_game' })
  /**
   * The union limits callers to these four values, which are sent unchanged as `play_type`.
   */
  static allGamesFloatingLayerClick = (playType: 'real' | 'demo' | 'collection' | 'introduction') =>
    report('all_games_floating_layer_click', { play_type: playType })
  static allTopGameRankingClick = (gameId: string, rankingType: string) =>
    report('all_top_game_ranking_click', { game_id: gameId, ranking_type: rankingType })
  /**
   * Only `number_screens` varies, and it is sent as a number; the other details are the same for
   * each call.
   */
  static casionStay = (screens: number) =>
    report('casion_stay', {
      banner_id: '3',
      casion_page: 'casion',
      type_game: 'type_game',
      number_screens: screens,
      providers_game: 'providers_game',
    })
  /**
   * This name has a capital and hyphens, unlike its neighbours. The hyphen in the second key is
   * also why that key needs quotes.
   */
  static faceShotPopUpWindowExposure = (type: string, popupId: string) =>
    report('Face_shot_pop-up_window_exposure', { type, 'pop-up_window_id': popupId })
  /**
   * `Search_type` has a capital S in all three events that use it, while the other keys around it
   * are in small letters.
   */
  static intoSearchResults = (searchType: string) =>
    report('into_search_results', { Search_type: searchType })
  static intoSearchResultsSingleSearchClick = () =>
    report('into_search_results_single_search_click', { page: 'game' })
  static intoSearchResultsEnterGameClick = (gameId: string, searchType: string) =>
    report('into_search_results_enter_game_click', {
      page: 'game',
      game_id: gameId,
      Search_type: searchType,
    })
  /**
   * The details equal those of `intoSearchResultsEnterGameClick`; only the event's name tells the
   * two apart.
   */
  static intoSearchResultsEnterRealGameClick = (gameId: string, searchType: string) =>
    report('into_search_results_enter_real_game_click', {
      page: 'game',
      game_id: gameId,
      Search_type: searchType,
    })
  static deleteSingleSearchClick = () => report('delete_single_search_click')
  static clearSearchClick = () => report('clear_search_click')
  static hideZeroBalances = () => report('hide_zero_balances')
  static searchResultsClick = (currencyType: string) =>
    report('search_results_click', { currency_type: currencyType })
  /**
   * The name that is sent differs from the method's, so look for `expand_sortpage_typ_sort_click`
   * in the collected data.
   */
  static expandListCurrencyClick = (currencyType: string) =>
    report('expand_sortpage_typ_sort_click', { currency_type: currencyType })
}
