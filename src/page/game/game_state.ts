import { LaunchState } from './launch/launch_state'

/** The state of a game's page. */
export class GameState extends LaunchState {
  slug = ''
  /** The game is played with play money. */
  isDemo = true
  isCollect = false
  isJackpotGame = false
  /** Whether the top bar shows its buttons. They wait for `isCollect` and `isJackpotGame`, so that none moves later. */
  hasButtons = false
}
