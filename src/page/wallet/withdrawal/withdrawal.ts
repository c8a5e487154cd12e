import { assign } from '@/kernel/assign'
import { nextTick } from 'vue'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import type { ExchangeVOList, SubFiatTypeBean } from '@/api/wallet/withdraw_bean'
import { Controller } from '@/kernel/controller'
import { latest } from '@/kernel/requests'
import { withRetries } from '@/network/with_retries'
import { askBriefly } from '@/network/attempt'
import { onPush } from '@/network/pushes'
import { onPlayerReset, session } from '@/session/session'
import { ButtonType, CurrentPageEnum } from '../current_page'
import { logFailure } from '../log_failure'
import { CurrencyKind } from '../rates/page_currency'
import type { WalletPages } from '../wallet_pages'
import { AccountForm } from './account_form'
import { accountRows, begunWith, type Choices, dropGone, fillAccount, isBlank } from './account_rows'
import { isTrifle } from './costs'
import { feesOf } from './exchange/conversion'
import { Submission } from './submission'
import { fetchCosts, fetchTerms } from './terms'
import { networksOf, type Purse, SideInputs, type WithdrawalSide } from './withdrawal_side'
import { WithdrawalInputs, WithdrawalState } from './withdrawal_state'

const UNDER_REVIEW = 1

/** How the player is paid out. */
export class Withdrawal extends Controller {
  readonly state: WithdrawalState
  readonly submission = new Submission(this)
  private readonly _newest = latest()
  private readonly _newestBar = latest()
  private readonly _newestOpen = latest()

  constructor(readonly pages: WalletPages) {
    super()
    this.state = this._newState()
  }

  override onInit() {
    onPush({
      // A deposit with a bonus has to be bet before a withdrawal.
      push_recharge_success: () => void this.load(),
      // After a review, the player may withdraw again.
      push_cash_success: () => this.renew(),
      push_cash_return: () => this.renew(),
    })
    onPlayerReset(() => {
      for (const newest of [this._newest, this._newestBar, this._newestOpen]) newest.drop()
      assign(this.state, this._newState())
    })
    this.watch(
      () => [this.pages.state.currentPage, this.pages.currency].join(),
      () => this.resetAndInitData(),
    )
    this.watch(
      () => this._isOpen && [this.shown.isCrypto, this.shown.currency].join(),
      () => void this.load(),
    )
    this.watch(
      () => this.shown.maximumValue,
      (now, before = '') => {
        const { amountController } = this.shown
        // All of an exchange stays all of it while the rates move.
        if (this.state.transfer && amountController.text === before && isTrifle(now, before))
          amountController.text = now
      },
    )
  }

  private get _isOpen() {
    const { withdraw_fiat, withdraw_crypto } = CurrentPageEnum
    return [withdraw_fiat, withdraw_crypto].includes(this.pages.state.currentPage)
  }

  /** The player sees the form of the currency, and may have filled it in. */
  private get _isBegun() {
    return this.state.begunFor === this.shown.currency
  }

  private _newState() {
    return new WithdrawalState(this._purse(CurrencyKind.fiat), this._purse(CurrencyKind.crypto))
  }

  /** What the form of a kind takes money from: the currency of its page, or what a transfer makes of another. */
  private _purse(kind: CurrencyKind): Purse {
    const { pages } = this
    const page = kind === CurrencyKind.fiat ? CurrentPageEnum.withdraw_fiat : CurrentPageEnum.withdraw_crypto
    const own = () => pages.state.currencies[page] ?? ''
    const transfer = () => {
      const { transfer } = this.state
      return transfer?.selectedCurrencyExchangeType === kind ? transfer : null
    }
    return {
      get currency() {
        return transfer()?.coin_right ?? own()
      },
      get balance() {
        return transfer()?.balanceAfterExchange ?? pages.balanceOf(own())
      },
      get siteCurrency() {
        return session.site.currency ?? ''
      },
      exchange: (from, to, amount) => pages.wallet.rates.exchange(from, to, amount),
      loadRates: () => pages.wallet.rates.load(),
    }
  }

  /** The side whose form shows. */
  get shown(): WithdrawalSide {
    const { transfer, fiat, crypto } = this.state
    const isCrypto = transfer
      ? transfer.selectedCurrencyExchangeType === CurrencyKind.crypto
      : this.pages.state.currentPage === CurrentPageEnum.withdraw_crypto
    return isCrypto ? crypto : fiat
  }

  /** A balance that nobody has told yet is not an empty one. */
  get isLoading() {
    const { walletList, walletLoading } = this.pages.wallet.state
    const { cashConfigLoading, cashConfigFailed } = this.shown
    return cashConfigLoading || (!cashConfigFailed && walletLoading && !walletList.length)
  }
  /** The form shows, and can be sent. */
  get isReady() {
    const { cashConfigFailed, adjustEndTime, isCrypto, method } = this.shown
    const { withdrawAllowed, needKycForWithdraw } = this.state
    const isOpen = !this.isLoading && !cashConfigFailed && adjustEndTime === null
    return withdrawAllowed && isOpen && !!method && !this.lacksBanks && (isCrypto || !needKycForWithdraw)
  }
  /** The chosen method asks for a bank, and nobody could tell which ones there are. */
  get lacksBanks() {
    return this.shown.method?.type === 'BANK' && !this.state.withdrawBankList
  }
  get buttonType(): ButtonType {
    if (this.pages.submitOnce.busy) return ButtonType.loadingType
    return this.shown.block ? ButtonType.noEnableType : ButtonType.defaultType
  }

  /** Empties the forms; what the server told about the currency stays. */
  resetAndInitData() {
    assign(this.state, new WithdrawalInputs())
    for (const side of [this.state.fiat, this.state.crypto])
      assign(side, new SideInputs(side.isCrypto, side.purse))
  }

  /** Asks anew for all that the form that shows needs. It runs by itself when page, currency or transfer change. */
  async load() {
    const { state, shown } = this
    if (!this._isOpen || !shown.currency) return this._newest.drop()
    // A form that is only brought up to date stays under the player's fingers, also when no answer comes.
    const isBegun = this._isBegun
    if (!isBegun) assign(shown, { cashConfigLoading: true, cashConfigList: [], failure: null })
    void this.pages.wallet.rates.getCurrencyRatioList()
    this._renewExchange().catch(logFailure)
    try {
      await this._newest(fetchTerms(shown, state), (terms) => {
        const lackedAccounts = !state.playerExchangeList
        assign(state, terms.state)
        this._takeTerms(terms.side)
        shown.cashConfigLoading = false
        if (isBegun) {
          if (lackedAccounts) this._fillLate()
        } else if (shown.cashConfigList.length) this._begin()
      })
    } catch (error) {
      if (isBegun) return logFailure(error)
      assign(shown, { cashConfigLoading: false, failure: error })
      this.pages.noticeFailure(error)
    }
  }

  private _takeTerms(terms: Partial<WithdrawalSide>) {
    assign(this.shown, terms)
    if (this._isBegun) this._dropGone()
  }

  /** What the money leaves, whatever is paid out. */
  get payingCurrency() {
    return this.state.transfer?.coin_left ?? this.shown.currency
  }

  /** Of the wallet that pays; a withdrawal cancels it. `null` while nobody knows the wallet. */
  get lockedBonus(): string | null {
    const wallet = this.pages.wallet.state.walletOf(this.payingCurrency)
    return wallet ? (wallet.lockWallet ?? '0') : null
  }

  /** Reloads all that decides what a withdrawal costs. What doesn't load in time stays as it is. */
  async renewCosts() {
    const { shown } = this
    const { currency } = shown
    const renewTerms = async () => {
      const terms = await fetchCosts(shown)
      if (this.shown === shown && shown.currency === currency) this._takeTerms(terms)
    }
    const loads = [renewTerms(), this.pages.wallet.renewBalances(), this._renewExchange()]
    await askBriefly(Promise.all(loads.map((load) => load.catch(logFailure))), null)
    await nextTick()
  }

  private async _renewExchange() {
    const { transfer } = this.state
    if (!transfer) return
    const ask = () => WalletRepository.getCashConfigFiat(transfer.coin_left)
    const [methods] = await Promise.all([withRetries(ask), this.pages.wallet.rates.load()])
    transfer.fees = feesOf(methods, transfer.coin_right)
  }

  /** Takes the first of everything, or what the player has used last. */
  private _begin() {
    const { state, shown } = this
    state.begunFor = shown.currency
    if (shown.isCrypto) return this._fillAddress()
    shown.methodId = shown.payable[0]!.id
    this._fillAccount()
  }

  /** What is offered no longer is not chosen, and what belongs to it goes with it. */
  private _dropGone() {
    const { state, shown } = this
    // The page says that nothing is offered for now.
    if (!shown.cashConfigList.length) return
    if (shown.method) {
      if (!shown.isCrypto) dropGone(this._rows, state.account, this.choices)
    } else if (shown.isCrypto) {
      shown.network = ''
      state.cryptoAddressController.clear()
    } else {
      shown.methodId = null
      state.account = new AccountForm()
    }
  }

  // The account that the player used last

  private get _savedAccounts(): ExchangeVOList[] {
    const { currency } = this.shown
    return (this.state.playerExchangeList ?? [])
      .flatMap(({ exchangeVOList }) => exchangeVOList ?? [])
      .filter((account) => account.currency?.toUpperCase() === currency)
  }

  /** The first one of the chosen fiat method, or the last one of the coin that can be paid to now. */
  get savedAccount(): ExchangeVOList | undefined {
    const { isCrypto, method, payable } = this.shown
    const networks = payable.flatMap(networksOf)
    return isCrypto
      ? this._savedAccounts.findLast(({ network }) => networks.includes(network ?? ''))
      : this._savedAccounts.find(({ type }) => type === method?.type)
  }

  /** The one that an order has to name again, or else be proven. */
  get provenAccount(): ExchangeVOList | undefined {
    return this.shown.isCrypto ? this._savedAccounts[0] : this.savedAccount
  }

  /** What the choices of an account form offer. */
  get choices(): Choices {
    const { withdrawBankList, keyTypes } = this.state
    return {
      bank: (withdrawBankList ?? []).map(({ bankTitle, name }) => ({
        value: bankTitle ?? '',
        label: name ?? bankTitle ?? '',
      })),
      keyType: keyTypes.map((type) => ({ value: type, label: type })),
    }
  }

  private get _rows() {
    const { method, currency } = this.state.fiat
    return accountRows(method?.type ?? '', currency)
  }

  /**
   * Each method keeps its own form, so that nobody's account gets beside the name of somebody else. What the player has
   * typed there stays, too, while he looks at another one.
   */
  private _fillAccount() {
    const { state, savedAccount, _rows: rows, choices } = this
    const id = String(state.fiat.methodId)
    const isNew = !state.accounts[id]
    state.account = state.accounts[id] ??= begunWith(state.account, rows, choices)
    if (isNew && savedAccount) fillAccount(rows, state.account, savedAccount)
    dropGone(rows, state.account, choices)
  }

  /** The accounts have come after the form: they fill what the player has left empty. */
  private _fillLate() {
    const { state, shown, savedAccount, _rows: rows, choices } = this
    if (!savedAccount) return
    if (!shown.isCrypto) {
      if (isBlank(rows, state.account, choices)) fillAccount(rows, state.account, savedAccount)
    } else if (!state.cryptoAddressController.text && shown.network === networksOf(shown.payable[0]!)[0])
      this._fillAddress()
  }

  private _fillAddress() {
    const { state, shown, savedAccount } = this
    if (savedAccount) state.cryptoAddressController.text = savedAccount.account ?? ''
    shown.network = savedAccount?.network ?? networksOf(shown.payable[0]!)[0]!
  }

  /** Another fiat method, with its own limits and its own account. */
  selectMethod({ id }: SubFiatTypeBean) {
    const { fiat } = this.state
    fiat.amountController.blur()
    assign(fiat.amountController, { text: '', error: false })
    fiat.methodId = id
    this._fillAccount()
  }

  /** The player has been told of his order; the form is ready for another. */
  begin() {
    if (this.state.transfer) this.resetAndInitData()
    else this.shown.amountController.clear()
    this.renew()
  }

  /** Asks anew for what an order changes. */
  renew() {
    this.pages.wallet.renewBalances().catch(logFailure)
    void this.checkInProgressForWithdraw()
    void this.load()
  }

  async checkIsBlack() {
    await this._newestBar(WalletRepository.checkIsBlack(false), (allowed) => {
      this.state.withdrawAllowed = allowed
    })
  }

  async checkInProgressForWithdraw() {
    try {
      await this._newestOpen(WalletRepository.withdrawals(1, UNDER_REVIEW), ({ records }) => {
        this.state.hasWithdrawalInProgress = !!records?.length
      })
    } catch (error) {
      logFailure(error)
    }
  }
}
