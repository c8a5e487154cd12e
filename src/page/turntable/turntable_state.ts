import { TurntableInfo } from '@/api/turntable/turntable_info'
import { FreeSpinData, type HelpersRecord, type LotteryRecord } from '@/api/turntable/turntable_records'
import { State } from '@/kernel/controller'

export class TurntableState extends State {
  turntableInfo = new TurntableInfo()
  isLoading = true
  /** What the last visit showed stands in until the activity has come. */
  isFromBefore = false
  /** Why there is nothing to show. */
  errorMessage = ''
  /** Its time has run out on this page. */
  isActivityEnded = false
  lotteryRecords: LotteryRecord[] = []
  helpers: HelpersRecord[] = []

  /** From the tap until what it has brought was shown. */
  isSpinning = false
  /** What the last spin has brought. */
  freeSpinData = new FreeSpinData()
  /** The middle of the wheel tells how many spins are left. */
  showSpinCount = true
  /** The digits of the amount roll to the next one. */
  animateAmount = false
  /** What the coins carry to the player's amount; empty while none fly. */
  coinAmount = ''
  /** The target has just been reached. */
  showAmountHighlight = false

  /** The player has picked the first amount from the four boxes. */
  luckyBonusTaken = false
  luckyBonusAmount = ''
  /** What the other three boxes show. */
  luckyBonusOptions: string[] = []
}
