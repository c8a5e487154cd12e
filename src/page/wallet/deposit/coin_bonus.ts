import { BonusRepository } from '@/api/bonus/bonus_repository'
import type { BonusDepositDataBean } from '@/api/bonus/deposit_bonus_beans'
import { KxToastWidget } from '@/common/toasts/kx_toast_widget'
import { shared } from '@/kernel/requests'
import { kxErrorMessage, NotSuccessException } from '@/network/response'
import { session, whileHere } from '@/session/session'
import { BonusChoice, type Choice, idOf, WITHOUT } from './bonus_choice'

const AGAIN = 3000
/** So long after a gateway has given up, the server may still do what it was told. */
const AT_WORK = 60_000

const pause = () => new Promise((done) => setTimeout(done, AGAIN))

/** What the next coins bring. They come without an order that could name it, so the server is told beforehand. */
export class CoinBonus extends BonusChoice {
  /** What the server has confirmed. */
  told: Choice = null
  /** What it was told without an answer, and when. */
  private _lost: { choice: Choice; sent: number }[] = []

  constructor(private readonly _refused: () => void) {
    super()
  }

  /** What the player reads. */
  private get _wish(): Choice {
    return this.isWithout ? WITHOUT : this.card ? idOf(this.card) : null
  }
  /** The server may end up with another one. */
  get isTelling() {
    const { _wish: wish } = this
    return wish !== null && (wish !== this.told || this._lost.some(({ choice }) => choice !== wish))
  }

  readonly tell = shared(async () => {
    const hasLeft = whileHere()
    while (!hasLeft() && this.isTelling) {
      const { _wish: wish, isWithout } = this
      const sent = performance.now()
      try {
        await BonusRepository.relateRechargeTask(isWithout ? '0' : String(wish), session.user.id, isWithout)
        if (hasLeft()) return
        this.told = wish
        // An older one may still overtake it: until it can't, the newer one is said again.
        this._lost = this._lost.filter((one) => sent < one.sent + AT_WORK)
      } catch (error) {
        if (hasLeft()) return
        if (error instanceof NotSuccessException && error.isLost) this._lost.push({ choice: wish, sent })
        else {
          // Without one before, these coins bring none: the first card would only be refused again.
          this.chosen = this.told ??= WITHOUT
          KxToastWidget.showError(kxErrorMessage(error))
          this._refused()
        }
      }
      if (wish === this._wish && this.isTelling) await pause()
    }
  })

  forget() {
    Object.assign(this, { detailList: [], chosen: null, told: null, _lost: [] })
  }

  /** `told`: what the server had confirmed when it was asked. An answer from before a tap knows nothing of it. */
  hear({ detailList, withoutBonus }: BonusDepositDataBean, told: Choice) {
    this.detailList = detailList
    if (told !== this.told || (this.chosen !== null && this.isTelling)) return
    const marked = detailList.findLast(({ isSelect }) => isSelect)
    // A server that marks no card may have forgotten that the player wants none.
    const isWithout = withoutBonus || told === WITHOUT
    this.told = this.chosen = marked ? idOf(marked) : isWithout ? WITHOUT : null
  }
}
