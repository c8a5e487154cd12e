import { callApi, rowsOf } from '@/network/call_api'
import { list, text } from '@/kernel/record'
import { HttpService } from '@/network/http_service'
import { NotSuccessException } from '@/network/response'
import { GameDetailBean, GameLoginBean, GameRankBean } from './game_beans'

const ask = (path: string, data: Record<string, unknown>) => HttpService.to.httpClient.post(path, { data })

/** The server calls about a single game. */
export class GameRepository {
  static async getGameDetail(slug: string) {
    return GameDetailBean.fromJson(await callApi(`/api/web/game/gameDetail/${encodeURIComponent(slug)}`))
  }

  static async checkIsJackpotGame(gameId: number) {
    const answer = await ask('/api/web/activity/jackpot/gameExistsActivity', { gameId })
    return answer.code === 0 && answer.data.data === true
  }

  /** Whether the game is a favourite of the player. */
  static async getPlayerGameStatus(gameId: number, playerId: number) {
    const answer = await ask('/api/web/player/getPlayerGameStatus', { gameId, playerId })
    return answer.code === 0 && answer.data.data === true
  }

  /** The currencies that the game accepts. */
  static async gameConfig(gameId: number, tripartiteCode: string, walletCurrency: string): Promise<string[]> {
    const data = { gameId, tripartiteCode, walletCurrency }
    const { currencyList } = await callApi('/api/web/tripartiteGame/gameConfig', { data })
    const currencies = list(text)(currencyList, 'currencyList')
    if (!currencies) throw new TypeError('The game has no currencies')
    return currencies
  }

  /** The reason why the game can't be started; `null` if it can. */
  static async gameStatusCheck(
    gameCurrency: string,
    gameId: number,
    isTestPlay: boolean,
    walletCurrency: string,
  ) {
    const data = { gameId, gameCurrency, walletCurrency, isTestPlay }
    const answer = await ask('/api/web/tripartiteGame/gameStatusCheck', data)
    return answer.code === 0 ? null : NotSuccessException.fromRespData(answer)
  }

  static async getGameLogin(
    gameCurrency: string,
    gameId: number,
    isTestPlay: boolean,
    walletCurrency: string,
  ) {
    const data = { gameId, gameCurrency, walletCurrency, isTestPlay }
    return GameLoginBean.fromJson(await callApi('/api/web/tripartiteGame/login', { data }))
  }

  /** Adds a game to the favourites (status 1) or removes it (0). */
  static async enableCollect(gameId: number, status: 0 | 1, playerId: number, { isMerchant = false } = {}) {
    const answer = await ask('/api/web/player/enableCollect', {
      gameId,
      playerId,
      status,
      ...(isMerchant && { videoType: 'merchant' }),
    })
    if (answer.code !== 0 || answer.message !== 'success') throw NotSuccessException.fromRespData(answer)
    return true
  }

  /** The game's instructions, as HTML. */
  static async getGameRemark(gameId: number) {
    const remark = text(await callApi(`/api/web/game/getGameRemark?baseId=${gameId}`), 'data')
    if (remark === null) throw new TypeError('The game has no instructions')
    return remark
  }

  /** The biggest wins in a game: by amount ("game-biggest"), or by the multiple of the bet ("game-trophies"). */
  static async getRanking(gameId: number, kind: 'game-biggest' | 'game-trophies') {
    return rowsOf(GameRankBean, await callApi(`/api/web/playerCardStatistics/${kind}/${gameId}`))
  }

  static async postAddRecent(gameIds: number[]) {
    return (await ask('/api/web/player/addRecent', { gameIds })).code === 0
  }
}
