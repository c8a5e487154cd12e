import type { SportListBean } from '@/api/game/game_beans'
import { LaunchState } from '../game/launch/launch_state'

export class SportState extends LaunchState {
  /** The providers of sports bets, the most important first. */
  sportList: SportListBean[] = []
  /** The name of the open provider; empty until the list has loaded. */
  selectedName = ''
}
