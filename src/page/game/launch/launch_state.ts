import { GameDetailBean, GameLoginBean } from '@/api/game/game_beans'
import { State } from '@/kernel/controller'

/** A game is on its way, is played, or could not be launched. */
export class LaunchState extends State {
  isLoading = true
  isError = false
  /** Its page has come. */
  isRunning = false
  /** A catalogue key, a finished text, or "NetworkError". */
  errorMessage = ''
  /** 200 after a launch without a failure, else the code that the server gave. */
  resultCode = 0
  gameDetail = new GameDetailBean({ baseId: 0 })
  gameLogin = new GameLoginBean()
  /** Tells that the wallet's currency is converted. */
  showGameToast = false
}
