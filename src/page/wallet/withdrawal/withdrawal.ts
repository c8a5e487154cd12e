import { assign } from '@/kernel/assign'
import { nextTick } from 'vue'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import type { ExchangeVOList, SubFiatTypeBean } from '@/api/wallet/withdraw_bean'
import { Controller } from '@/kernel/controller'
import { latest, oneAtATime } from '@/kernel/requests'
import { withRetries } from '@/network/with_retries'
import { onPush } from '@/network/pushes'
import { onPlayerReset, session } from '@/session/session'
import { ButtonType, CurrentPageEnum } from '../current_page'
import { logFailure } from '../log_failure'
import { CurrencyKind } from '../rates/page_currency'
import type { WalletPages } from '../wallet_pages'
import { AccountForm } from './account_form'
import { accountRows, type Choices, clearUnavailable, createForm, fillAccount, isBlank } from './account_rows'
import { isSmallChange } from './costs'
import { feesOf } from './exchange/conversion'
import { Submission } from './submission'
import { fetchCosts, fetchTerms } from './terms'
import { networksOf, type Purse, SideInputs, type WithdrawalSide } from './withdrawal_side'
import { WithdrawalInputs, WithdrawalState } from './withdrawal_state'

/** The controller of the pages for fiat and crypto withdrawals. */
export class Withdrawal extends Controller {
  readonly state: WithdrawalState
  readonly submission = new Submission(this)
  /** Sends one order at a time. While an order is being sent, further calls are ignored. */
  submitOnce = oneAtATime()
  private readonly _newest = latest()
  private readonly _newestPermission = latest()

  constructor(readonly pages: WalletPages) {
    super()
    this.state = this._newState()
  }

  override onInit() {
    onPush({
      // Reloads the form after a deposit: the player may have to bet this money before he can withdraw.
      push_recharge_success: () => void this.load(),
      // Reloads the form after the review of a withdrawal: the player may now be allowed to request another one.
      push_cash_success: () => this.renew(),
      push_cash_return: () => this.renew(),
    })
    onPlayerReset(() => {
      for (const newest of [this._newest, this._newestPermission]) newest.drop()
      // A new lock, so that the next player who logs in doesn't have to wait for the previous player's order.
      this.submitOnce = oneAtATime()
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
        // If the field holds the whole exchanged amount (`before`), and the rate changes that slightly, the field follows.
        if (this.state.transfer && amountController.text === before && isSmallChange(now, before))
          amountController.text = now
      },
    )
  }

  private get _isOpen() {
    const { withdraw_fiat, withdraw_crypto } = CurrentPageEnum
    return [withdraw_fiat, withdraw_crypto].includes(this.pages.state.currentPage)
  }

  /** Whether the form for this currency is already shown, so that the player may have entered something. */
  private get _isBegun() {
    return this.state.begunFor === this.shown.currency
  }

  private _newState() {
    return new WithdrawalState(this._purse(CurrencyKind.fiat), this._purse(CurrencyKind.crypto))
  }

  /**
   * Returns the currency and balance that the fiat or crypto form withdraws from. If the player withdraws in another
   * currency, these are the target currency and the balance in it.
   */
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

  /** The data of the form that is shown, fiat or crypto. */
  get shown(): WithdrawalSide {
    const { transfer, fiat, crypto } = this.state
    const isCrypto = transfer
      ? transfer.selectedCurrencyExchangeType === CurrencyKind.crypto
      : this.pages.state.currentPage === CurrentPageEnum.withdraw_crypto
    return isCrypto ? crypto : fiat
  }

  /** Whether the form is loading. It also waits for the player's balances, which would be shown as 0 until then. */
  get isLoading() {
    const { walletList, walletLoading } = this.pages.wallet.state
    const { cashConfigLoading, cashConfigFailed } = this.shown
    return cashConfigLoading || (!cashConfigFailed && walletLoading && !walletList.length)
  }
  /** Whether the complete form is shown, with the button to submit it. */
  get isReady() {
    const { cashConfigFailed, adjustEndTime, isCrypto, method } = this.shown
    const { withdrawAllowed, needKycForWithdraw } = this.state
    const isOpen = !this.isLoading && !cashConfigFailed && adjustEndTime === null
    return withdrawAllowed && isOpen && !!method && !this.lacksBanks && (isCrypto || !needKycForWithdraw)
  }
  /** Whether the chosen method needs a bank, but the list of banks hasn't loaded. */
  get lacksBanks() {
    return this.shown.method?.type === 'BANK' && !this.state.withdrawBankList
  }
  get buttonType(): ButtonType {
    if (this.submitOnce.busy) return ButtonType.loadingType
    return this.shown.block ? ButtonType.noEnableType : ButtonType.defaultType
  }

  /** Empties the fiat and the crypto form, including the loaded lists of banks and saved accounts. */
  resetAndInitData() {
    assign(this.state, new WithdrawalInputs())
    for (const side of [this.state.fiat, this.state.crypto])
      assign(side, new SideInputs(side.isCrypto, side.purse))
  }

  /** Reloads the data of the shown form. Also called automatically when another page or currency is shown. */
  async load() {
    const { state, shown } = this
    if (!this._isOpen || !shown.currency) return this._newest.drop()
    // A form that is already shown stays usable during the reload, and also if the reload fails.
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
          if (lackedAccounts) this._fillIfBlank()
        } else if (shown.cashConfigList.length) this._prefill()
      })
    } catch (error) {
      if (isBegun) return logFailure(error)
      assign(shown, { cashConfigLoading: false, failure: error })
      this.pages.noticeFailure(error)
    }
  }

  private _takeTerms(terms: Partial<WithdrawalSide>) {
    assign(this.shown, terms)
    if (this._isBegun) this._clearUnavailable()
  }

  /** The currency of the wallet that pays. After an exchange, the payout is in another currency. */
  get payingCurrency() {
    return this.state.transfer?.coin_left ?? this.shown.currency
  }

  /** The locked bonus in the paying wallet. A withdrawal cancels this bonus. `null` until the wallet has loaded. */
  get lockedBonus(): string | null {
    const wallet = this.pages.wallet.state.walletOf(this.payingCurrency)
    return wallet ? (wallet.lockWallet ?? '0') : null
  }

  /**
   * Reloads fees, limits, balances and exchange rates before an order, however slow the server is. If a request fails, the
   * values on the screen stay valid.
   */
  async renewCosts() {
    const { shown } = this
    const { currency } = shown
    const renewTerms = async () => {
      const terms = await fetchCosts(shown)
      if (this.shown === shown && shown.currency === currency) this._takeTerms(terms)
    }
    const renewBalances = () => withRetries(() => this.pages.wallet.renewBalances())
    const loads = [renewTerms(), renewBalances(), this._renewExchange()]
    await Promise.all(loads.map((load) => load.catch(logFailure)))
    await nextTick()
  }

  private async _renewExchange() {
    const { transfer } = this.state
    if (!transfer) return
    const ask = () => WalletRepository.getCashConfigFiat(transfer.coin_left)
    const [methods] = await Promise.all([withRetries(ask), this.pages.wallet.rates.load()])
    transfer.fees = feesOf(methods, transfer.coin_right)
  }

  /** Fills in a new form: with the account that the player has used before, or else with the first options. */
  private _prefill() {
    const { state, shown } = this
    state.begunFor = shown.currency
    if (shown.isCrypto) return this._fillAddress()
    shown.methodId = shown.payable[0]!.id
    this._fillAccount()
  }

  /** Clears the chosen method or network if it is no longer offered, and the account that was entered for it. */
  private _clearUnavailable() {
    const { state, shown } = this
    // If there are no methods at all, a notice replaces the form, and the player's entries are kept.
    if (!shown.cashConfigList.length) return
    if (shown.method) {
      if (!shown.isCrypto) clearUnavailable(this._rows, state.account, this.choices)
    } else if (shown.isCrypto) {
      shown.network = ''
      state.cryptoAddressController.clear()
    } else {
      shown.methodId = null
      state.account = new AccountForm()
    }
  }

  private get _savedAccounts(): ExchangeVOList[] {
    const { currency } = this.shown
    return (this.state.playerExchangeList ?? [])
      .flatMap(({ exchangeVOList }) => exchangeVOList ?? [])
      .filter((account) => account.currency?.toUpperCase() === currency)
  }

  /**
   * The saved account that a new form is filled with. Fiat: the first one for the chosen method. Crypto: the last one
   * on a network that can pay out the balance.
   */
  get savedAccount(): ExchangeVOList | undefined {
    const { isCrypto, method, payable } = this.shown
    const networks = payable.flatMap(networksOf)
    return isCrypto
      ? this._savedAccounts.findLast(({ network }) => networks.includes(network ?? ''))
      : this._savedAccounts.find(({ type }) => type === method?.type)
  }

  /** A saved account that usually needs no one-time code. Withdrawals to other accounts may need one. */
  get provenAccount(): ExchangeVOList | undefined {
    return this.shown.isCrypto ? this._savedAccounts[0] : this.savedAccount
  }

  /** The options for the lists in the account form. */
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
   * Shows the account form of the chosen method. Each method has its own form, so that the data of two accounts is
   * never mixed, and the player's entries are still there when he returns to a method.
   */
  private _fillAccount() {
    const { state, savedAccount, _rows: rows, choices } = this
    const id = String(state.fiat.methodId)
    const isNew = !state.accounts[id]
    state.account = state.accounts[id] ??= createForm(state.account, rows, choices)
    if (isNew && savedAccount) fillAccount(rows, state.account, savedAccount)
    clearUnavailable(rows, state.account, choices)
  }

  /** Fills in a saved account that was loaded after the form, but only if the player hasn't begun to enter one. */
  private _fillIfBlank() {
    const { state, shown, savedAccount, _rows: rows, choices } = this
    if (!savedAccount) return
    if (!shown.isCrypto) {
      if (isBlank(rows, state.account, choices)) fillAccount(rows, state.account, savedAccount)
      return
    }
    const { text, focused } = state.cryptoAddressController
    if (!text && !focused && shown.network === networksOf(shown.payable[0]!)[0]) this._fillAddress()
  }

  private _fillAddress() {
    const { state, shown, savedAccount } = this
    if (savedAccount) state.cryptoAddressController.text = savedAccount.account ?? ''
    shown.network = savedAccount?.network ?? networksOf(shown.payable[0]!)[0]!
  }

  /** Switches to another fiat method. Clears the amount, because each method has its own limits. */
  selectMethod({ id }: SubFiatTypeBean) {
    const { fiat } = this.state
    fiat.amountController.blur()
    assign(fiat.amountController, { text: '', error: false })
    fiat.methodId = id
    this._fillAccount()
  }

  /** Clears the form after an order, so that the player can enter another one. */
  clearForm() {
    if (this.state.transfer) this.resetAndInitData()
    else this.shown.amountController.clear()
    this.renew()
  }

  /** Reloads the data that a withdrawal changes, such as balances and limits. */
  renew() {
    this.pages.wallet.renewBalances().catch(logFailure)
    void this.load()
  }

  async checkIsBlack() {
    await this._newestPermission(WalletRepository.checkIsBlack(false), (allowed) => {
      this.state.withdrawAllowed = allowed
    })
  }
}
