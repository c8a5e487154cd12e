import { GameDetailBean, GameLoginBean } from '@/api/game/game_beans'
import { State } from '@/kernel/controller'

/** What the page of a game shows. */
export class GameState extends State {
  slug = ''
  /** Play money. */
  isDemo = true

  // The launch: busy, playing, or failed
  isLoading = true
  isError = false
  /** A catalogue key, a finished text, or "NetworkError". */
  errorMessage = ''
  /** 200 after a launch without a failure, else the code that the server gave. */
  resultCode = 0
  gameDetail = new GameDetailBean({ baseId: 0 })
  gameLogin = new GameLoginBean()

  isCollect = false
  isJackpotGame = false
  /** Tells that the wallet's currency is converted. */
  showGameToast = false
}
