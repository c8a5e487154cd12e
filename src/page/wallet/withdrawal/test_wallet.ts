/*
 * Replaces the wallet's server calls with fixed answers, signs in a new player and opens the real
 * controller and pages on top. A test calls `openWallet` first and `closeWallet` last; between
 * them it can override single answers through `vi.mocked`. The tables of methods and saved
 * accounts feed both the fake answers and the expected values in tests, so a changed number here
 * changes what those tests must expect.
 */
import { vi } from 'vitest'
import { BonusDepositDataBean } from '@/api/bonus/deposit_bonus_beans'
import { BonusRepository } from '@/api/bonus/bonus_repository'
import { HomeReportEvent } from '@/api/home/home_report_event'
import { AcccountInfo, CurrencyRatioBean, WalletInfoBean } from '@/api/wallet/wallet_info_bean'
import { TipConfigEntity, WithdrawalsEntity } from '@/api/wallet/wallet_records_entity'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import {
  ExchangeVOList,
  ListPlayerExchange,
  SubFiatTypeBean,
  WalletAdjustBean,
  WalletConfigFee,
} from '@/api/wallet/withdraw_bean'
import { locator } from '@/kernel/locator'
import { resetPlayer, session } from '@/session/session'
import { UserModel } from '@/session/user_model'
import type { CurrentPageEnum } from '../current_page'
import { WalletController } from '../wallet_controller'
import { WalletPages } from '../wallet_pages'

let nextId = 1
/**
 * Limits are texts, as the form compares and shows them. `type` is `null` for coins, which are
 * told apart by `networks`, a list separated by commas.
 */
const method = (type: string | null, currency: string, min: string, max: string, networks?: string) =>
  new SubFiatTypeBean({
    id: nextId++,
    type,
    currency,
    singleLimitMoneyMin: min,
    singleLimitMoneyMax: max,
    networks,
  })

/**
 * The order counts: tests pick PHP methods by position. USDT has two rows with different limits,
 * and the second covers two networks at once.
 */
export const methods: Record<string, SubFiatTypeBean[]> = {
  PHP: [
    method('GCash', 'PHP', '100', '5000'),
    method('BANK', 'PHP', '500', '90000'),
    method('Maya', 'PHP', '100', '5000'),
  ],
  EUR: [method('SEPA', 'EUR', '20', '900')],
  USDT: [method(null, 'USDT', '1', '5', 'BSC'), method(null, 'USDT', '10', '1000000', 'TRX,ETH')],
  BTC: [method(null, 'BTC', '0.001', '10', 'BTC')],
}
/**
 * Maya, EUR and BTC have no saved account, which lets tests see how a form begins without one. For
 * USDT, the last entry (ETH) is the one a new form fills in.
 */
const saved: Record<string, Partial<ExchangeVOList>[]> = {
  PHP: [
    { type: 'GCash', account: '0917', name: 'Mara' },
    { type: 'BANK', account: '555', name: 'Mara L', originBank: 'BPI' },
  ],
  USDT: [
    { account: 'Tabc', network: 'TRX' },
    { account: '0xabc', network: 'ETH' },
  ],
}

let player = 0

/**
 * Waits in real time, so it doesn't work under fake timers. 20 ms are enough because the fake
 * answers come at once.
 */
export const settled = () => new Promise((done) => setTimeout(done, 20))

/** For tests: opens the wallet with a fake server, which answers all requests except orders. */
export async function openWallet(page: CurrentPageEnum) {
  vi.spyOn(console, 'debug').mockImplementation(() => {})
  vi.spyOn(HomeReportEvent, 'refreshListCurrency').mockImplementation(() => {})
  vi.spyOn(BonusRepository, 'listRechargeTasks').mockResolvedValue(new BonusDepositDataBean())
  vi.spyOn(WalletRepository, 'tipMaxMin').mockResolvedValue(new TipConfigEntity())
  vi.spyOn(WalletRepository, 'accountInfo').mockResolvedValue(new AcccountInfo())
  vi.spyOn(WalletRepository, 'getRechargeConfig').mockResolvedValue([])
  vi.spyOn(WalletRepository, 'getRechargeCryptoConfig').mockResolvedValue([])
  vi.spyOn(WalletRepository, 'getAdjustDetail').mockResolvedValue(new WalletAdjustBean())
  vi.spyOn(WalletRepository, 'withdrawals').mockResolvedValue(new WithdrawalsEntity())
  vi.spyOn(WalletRepository, 'getCurrencyRatioList').mockResolvedValue(
    Object.entries({ USDT: '1', PHP: '0.02', BTC: '60000', EUR: '1.1' }).map(
      ([currency, value]) => new CurrencyRatioBean({ currency, value }),
    ),
  )
  // The PHP balance lies between the maximums of GCash (5000) and BANK (90000), so either the
  // method or the balance can set the limit. The USDT balance has 18 digits, more than a number
  // can hold exactly.
  vi.spyOn(WalletRepository, 'getWalletInfo').mockResolvedValue([
    new WalletInfoBean({ currency: 'PHP', type: 2, wallet: '20000' }),
    new WalletInfoBean({ currency: 'EUR', type: 2, wallet: '100' }),
    new WalletInfoBean({ currency: 'USDT', type: 1, wallet: '1234567890.12345678' }),
    new WalletInfoBean({ currency: 'BTC', type: 1, wallet: '1' }),
  ])
  vi.spyOn(WalletRepository, 'getCashConfigFiat').mockImplementation(async (code) => methods[code] ?? [])
  vi.spyOn(WalletRepository, 'cashConfigFee').mockImplementation(
    async () => new WalletConfigFee({ dayCashCount: 5, datWithdrawCount: 1, remainingWithdrawalsNumber: 2 }),
  )
  vi.spyOn(WalletRepository, 'postListExchangeBank').mockResolvedValue([])
  vi.spyOn(WalletRepository, 'listPlayerExchange').mockImplementation(async (currency) => [
    new ListPlayerExchange({
      exchangeVOList: (saved[currency] ?? []).map((one) => new ExchangeVOList({ ...one, currency })),
    }),
  ])
  session.user = new UserModel({ id: ++player, token: 'token' })
  // `renewContacts` finds the controller under this name.
  const wallet = locator.put('WalletController', () => new WalletController())
  Object.assign(wallet.state, { selectedCurrency: 'php', selectedCurrencyType: 2 })
  const pages = locator.put('WalletPages', () => new WalletPages())
  pages.open(page)
  await settled()
  return pages
}

export async function closeWallet() {
  // Waits for the data that the pages reload after an order.
  await settled()
  // Comes after the wait: a reload that is still running would otherwise meet an empty locator and
  // the real repositories.
  resetPlayer()
  locator.clear()
  vi.restoreAllMocks()
}
