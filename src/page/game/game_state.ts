import { LaunchState } from './launch/launch_state'

/** What the page of a game shows. */
export class GameState extends LaunchState {
  slug = ''
  /** Play money. */
  isDemo = true
  isCollect = false
  isJackpotGame = false
}
