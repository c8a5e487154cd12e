/*
 * Lists the sports providers and takes the steps of opening one, mostly by handing them to
 * `GameRepository`. Only the list and the status check send requests of their own.
 */
import { callApi, rowsOf } from '@/network/call_api'
import { HttpService } from '@/network/http_service'
import { NotSuccessException } from '@/network/response'
import { SportListBean } from './game_beans'
import { GameRepository } from './game_repository'

/** The server calls of the sports page. Sports providers are started like games. */
export class SportRepository {
  async getSportList() {
    return rowsOf(SportListBean, await callApi('/api/web/tripartite/selectTripartiteGameConfig', {}, []))
  }

  gameConfig = (game: { gameId: number; tripartiteCode: string; walletCurrency: string }) =>
    GameRepository.gameConfig(game.gameId, game.tripartiteCode, game.walletCurrency)

  /**
   * These static methods are called here as members of another object, which works because none of
   * them uses `this`.
   */
  getGameDetail = GameRepository.getGameDetail
  checkIsJackpotGame = GameRepository.checkIsJackpotGame
  getPlayerGameStatus = GameRepository.getPlayerGameStatus

  /** The reason why the provider can't be opened; `null` if it can. */
  async gameStatusCheck(gameCurrency: string, gameId: number, walletCurrency: string) {
    const answer = await HttpService.to.httpClient.post('/api/web/tripartiteGame/gameStatusCheck', {
      data: { gameId, gameCurrency, walletCurrency },
    })
    // A refusal is returned, not thrown, so the caller has to look at the result before it goes on
    // to `getGameLogin`.
    return answer.code === 0 ? null : NotSuccessException.fromRespData(answer)
  }

  /**
   * The `false` is `isTestPlay`: a provider is never opened for test play here.
   */
  getGameLogin = (gameCurrency: string, gameId: number, walletCurrency: string) =>
    GameRepository.getGameLogin(gameCurrency, gameId, false, walletCurrency)
}
