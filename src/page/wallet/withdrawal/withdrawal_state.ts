import type { ListPlayerExchange, WithdrawBankBean } from '@/api/wallet/withdraw_bean'
import { State } from '@/kernel/controller'
import { ScrollPosition } from '@/kernel/scroll'
import { FormField } from '@/common/inputs/form_field'
import { coinAddress } from '@/common/inputs/form_filters'
import { AccountForm } from './account_form'
import type { CostName } from './costs'
import type { Conversion } from './exchange/conversion'
import { type Purse, WithdrawalSide } from './withdrawal_side'

/** An exchange before a withdrawal: the wallet pays in `coin_left`, and the player receives `coin_right`. */
export interface Transfer {
  /** The code of the currency that is exchanged, in capital letters. */
  coin_left: string
  money_left: string
  coin_right: string
  /** The fees for the exchange, as last loaded from the server. */
  fees: Pick<Conversion, 'fee' | 'feeRatio'>
  money_right: string
  /** The kind of `coin_right`: 1 is crypto, 2 is fiat. */
  selectedCurrencyExchangeType: number
  /** The player's balance in `coin_right` after the exchange. */
  balanceAfterExchange: string
}

/** The part of the state that is reset when the page or the currency changes. */
export class WithdrawalInputs extends State {
  transfer: Transfer | null = null
  /** Whether the player must submit the first step of the identity check before he can withdraw. */
  needKycForWithdraw = false

  /** The currency of the shown form. While it stays the same, reloads don't overwrite the player's entries. */
  begunFor = ''
  /** Costs that rose just before an order was sent. The order was stopped, and the page shows these as the reason. */
  dearer: CostName[] = []
  account = new AccountForm()
  /** The account forms of all methods that the player has opened, by method id. */
  accounts: Record<string, AccountForm> = {}
  readonly cryptoAddressController = new FormField(coinAddress)
  /** The banks for the currency; `null` until they have loaded. */
  withdrawBankList: WithdrawBankBean[] | null = null
  /** The accounts that the player has used before in this currency; `null` until they have loaded. */
  playerExchangeList: ListPlayerExchange[] | null = null
}

export class WithdrawalState extends WithdrawalInputs {
  /** Whether the player's account is allowed to withdraw at all. */
  withdrawAllowed = true
  /** Whether a withdrawal is still under review. */
  hasWithdrawalInProgress = false

  readonly fiat: WithdrawalSide
  readonly crypto: WithdrawalSide

  readonly withdrawScrollController = new ScrollPosition()

  constructor(fiatPurse: Purse, cryptoPurse: Purse) {
    super()
    this.fiat = new WithdrawalSide(false, fiatPurse)
    this.crypto = new WithdrawalSide(true, cryptoPurse)
  }

  get isAfterExchange() {
    return this.transfer !== null
  }
  /**
   * The types of PIX keys (accounts for instant payments in Brazil) to choose from, such as "EMAIL". The first
   * method's list applies to all methods.
   */
  get keyTypes(): string[] {
    return this.fiat.cashConfigList[0]?.channelTypes?.split(',').filter(Boolean) ?? []
  }
}
