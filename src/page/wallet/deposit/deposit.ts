import { assign } from '@/kernel/assign'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import { Controller } from '@/kernel/controller'
import { latest, oneAtATime } from '@/kernel/requests'
import { askBriefly, CONTENT_LIMIT } from '@/network/attempt'
import { onPush } from '@/network/pushes'
import { onPlayerReset } from '@/session/session'
import { ButtonType } from '../current_page'
import { logFailure } from '../log_failure'
import type { WalletPages } from '../wallet_pages'
import { IN_PROGRESS } from './deposit_records'
import { BonusCards } from './bonus_cards'
import { BonusTerms } from './bonus_terms'
import { CryptoNetworks } from './crypto_networks'
import { DepositState } from './deposit_state'
import { FiatMethods } from './fiat_methods'
import { Payments } from './payments'
import { DepositSubmission } from './submission'

const ALL = 999

/** Loads and holds the data of the wallet's deposit tab. */
export class Deposit extends Controller {
  readonly state = new DepositState()
  readonly bonus: BonusCards
  readonly methods: FiatMethods
  readonly networks: CryptoNetworks
  readonly bonusTerms: BonusTerms
  readonly payments = this.part(new Payments((order) => this.bonus.dropReported(order)))
  readonly submission = new DepositSubmission(this)
  /** Sends one order at a time: until it has ended, further calls are ignored. */
  submitOnce = oneAtATime()

  private readonly _newestCheck = latest()
  private readonly _newestOrders = latest()

  constructor(readonly pages: WalletPages) {
    super()
    this.bonus = this.part(new BonusCards(pages))
    this.bonusTerms = new BonusTerms(pages)
    this.methods = this.part(new FiatMethods(pages, this.state))
    this.networks = this.part(new CryptoNetworks(pages, this.state))
  }

  override onInit() {
    onPlayerReset(() => {
      this._newestCheck.drop()
      this._newestOrders.drop()
      // A new lock, so that the next player who logs in doesn't have to wait for the previous player's order.
      this.submitOnce = oneAtATime()
      assign(this.state, new DepositState())
    })
    onPush({
      push_recharge_success: async () => {
        await this.payments.removeEnded({ isTold: true })
        this.bonus.noteDeposit()
        if (this.pages.state.isOpen) this.reloadAfterDeposit()
      },
    })
  }

  /** Reloads the open deposits and the bonuses, since a deposit may have used up its bonus. */
  reloadAfterDeposit() {
    void this.checkInProgress()
    this.bonus.listRechargeTasks().catch(logFailure)
  }

  /** Reloads all data of the tab. After a change of currency, methods and crypto networks reload automatically. */
  async load() {
    void this.checkIsBlack()
    void this.checkInProgress()
    await Promise.all([this.methods.getFaitDepositList(), this.networks.getCryptoDepositList()])
  }

  async checkIsBlack() {
    try {
      await this._newestCheck(
        WalletRepository.checkIsBlack(true),
        (allowed) => (this.state.depositAllowed = allowed),
      )
    } catch (error) {
      logFailure(error)
    }
  }

  /** Finds out which payments are still open. The deposit form waits for this, but not long. */
  async checkInProgress() {
    const checks = [
      WalletRepository.deposits(1, IN_PROGRESS, { size: ALL }),
      this.payments.removeEnded(),
    ] as const
    const answers = askBriefly(Promise.all(checks), CONTENT_LIMIT).catch(logFailure)
    await this._newestOrders(answers, (answers) => {
      const { state } = this
      state.hasDepositInProgress = answers ? !!answers[0].records?.length : !!state.hasDepositInProgress
    })
  }

  /**
   * Whether the fields of the payment provider and the bonuses are known. They appear together, and only then the form
   * can be submitted: fields that came later would push the bonuses down under the player's finger.
   */
  get isComplete() {
    const { isServiceDeposit, form } = this.state.fiat
    return isServiceDeposit || ((form.isKnown || !!form.failure) && this.bonus.isSettled)
  }
  get buttonText() {
    return this.state.fiat.isServiceDeposit ? 'wallet_service_btn' : 'wallet_submit_btn'
  }
  get buttonType(): ButtonType {
    const { isServiceDeposit, isReady, fiatAmount } = this.state.fiat
    if (this.submitOnce.busy || !isReady || !this.isComplete) return ButtonType.loadingType
    return isServiceDeposit || fiatAmount ? ButtonType.defaultType : ButtonType.noEnableType
  }
}
