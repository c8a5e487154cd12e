import { Controller } from '@/kernel/controller'
import { onPlayerReset } from '@/session/session'
import type { WalletPages } from '../wallet_pages'
import { BonusCards } from './bonus_cards'
import { DepositState } from './deposit_state'

/** How the player pays in. */
export class Deposit extends Controller {
  readonly state = new DepositState()
  readonly bonus: BonusCards

  constructor(readonly pages: WalletPages) {
    super()
    this.bonus = this.part(new BonusCards(pages))
  }

  override onInit() {
    onPlayerReset(() => Object.assign(this.state, new DepositState()))
  }
}
