import { GameDetailBean, GameLoginBean } from '@/api/game/game_beans'
import { State } from '@/kernel/controller'

/** The state of a game that is being launched, is running, or could not be launched. */
export class LaunchState extends State {
  isLoading = true
  isError = false
  /** The web page of the game has loaded. */
  isRunning = false
  /** Why the game can't be played: a text key, a translated text, or "NetworkError". */
  errorMessage = ''
  /** 200 if no request has failed; otherwise the server's error code. 0 before the first launch. */
  resultCode = 0
  gameDetail = new GameDetailBean({ baseId: 0 })
  gameLogin = new GameLoginBean()
  /** Shows a notice that the wallet's currency is converted. */
  showGameToast = false
}
