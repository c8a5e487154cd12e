import type { ListPlayerExchange, WithdrawBankBean } from '@/api/wallet/withdraw_bean'
import { State } from '@/kernel/controller'
import { ScrollPosition } from '@/kernel/scroll'
import { FormField } from '@/common/inputs/form_field'
import { coinAddress } from '@/common/inputs/form_filters'
import { AccountForm } from './account_form'
import type { CostName } from './costs'
import type { Conversion } from './exchange/conversion'
import { type Purse, WithdrawalSide } from './withdrawal_side'

/** The player is paid in another currency than the one that the money leaves. */
export interface Transfer {
  /** Currencies in capital letters, amounts as typed. */
  coin_left: string
  money_left: string
  coin_right: string
  /** What the exchange costs, as the server has told it last. */
  fees: Pick<Conversion, 'fee' | 'feeRatio'>
  money_right: string
  /** Of the target: 1 crypto, 2 fiat. */
  selectedCurrencyExchangeType: number
  /** What there will be of the target currency. */
  balanceAfterExchange: string
}

/** What a change of page or currency empties. */
export class WithdrawalInputs extends State {
  transfer: Transfer | null = null
  /** The level-1 identity check must come first. */
  needKycForWithdraw = false

  /** The currency whose form shows, filled with what was used last: what the player sees there is his choice. */
  begunFor = ''
  /** What has become dearer since he agreed to it. Nothing was sent, and the page says why. */
  dearer: CostName[] = []
  account = new AccountForm()
  /** Those of the methods that the player has looked at, by their ids. */
  accounts: Record<string, AccountForm> = {}
  readonly cryptoAddressController = new FormField(coinAddress)
  /** Those of the currency; `null` while nobody knows them. */
  withdrawBankList: WithdrawBankBean[] | null = null
  /** The accounts that the player has used before with it; `null` likewise. */
  playerExchangeList: ListPlayerExchange[] | null = null
}

export class WithdrawalState extends WithdrawalInputs {
  /** The account may withdraw. */
  withdrawAllowed = true
  /** One is under review. */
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
  /** The kinds of PIX keys and the like; every method offers those of the first. */
  get keyTypes(): string[] {
    return this.fiat.cashConfigList[0]?.channelTypes?.split(',').filter(Boolean) ?? []
  }
}
