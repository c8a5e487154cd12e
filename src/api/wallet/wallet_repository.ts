import { type Id, truth } from '@/kernel/record'
import { shared } from '@/kernel/requests'
import { ApiUrls } from '@/network/api_urls'
import { dataFrom, callApi, rowsOf } from '@/network/call_api'
import { Method } from '@/network/http_client'
import { HttpService } from '@/network/http_service'
import { NotSuccessException } from '@/network/response'
import { onPlayerReset, session } from '@/session/session'
import { normalizePhone } from '../account/normalize_phone'
import { UserRepository } from '../account/user_repository'
import {
  CoinsMosaicBean,
  type RechargeOrder,
  WalletDynamicSetBean,
  WalletDynamicStateBean,
  WalletFaitSelBean,
  WalletRechargeBean,
} from './deposit_bean'
import { AcccountInfo, CurrencyRatioBean, WalletInfoBean } from './wallet_info_bean'
import {
  TipConfigEntity,
  WalletDepositsEntity,
  WalletRainDetailEntity,
  WalletTipsEntity,
  WithdrawalsEntity,
} from './wallet_records_entity'
import {
  CheckExchangeBefore,
  type ExchangeOrder,
  ListPlayerExchange,
  SubFiatTypeBean,
  WalletAdjustBean,
  WalletConfigFee,
  WalletExchangeBean,
  WithdrawBankBean,
} from './withdraw_bean'

const SIZE = 20
const PUBLIC_ROOM = 999999

/** A period. Times are texts like "2026-03-05 14:07:09". */
interface Range {
  beginTime?: string
  endTime?: string
}

/**
 * The server's codes for the three filters of the tips: all, received and given tips. `RAINS` has the codes for money
 * that is given away in the chat ("money rain").
 */
const TIPS = [[10035, 10036], [10036], [10035]]
const RAINS = [[10037, 10038], [10038], [10037]]

export interface Tip {
  currency: string
  isPublic: boolean
  /** The amount, as a decimal text. */
  money: string
  playerId: string
  receivePlayerUsername: string
  roomId?: number
}

const tipFields = ({ roomId = PUBLIC_ROOM, ...tip }: Tip, code?: string) => ({
  currency: tip.currency,
  emailCode: code,
  isPublic: tip.isPublic,
  money: tip.money,
  playerId: tip.playerId,
  receivePlayerUsername: tip.receivePlayerUsername,
  roomId,
})

/** The server calls of the wallet. Currency types are 1 for crypto and 2 for fiat. */
export class WalletRepository {
  static getWalletInfo = shared(async () =>
    rowsOf(WalletInfoBean, await callApi('/api/web/player/getWalletInfo', { method: Method.get }, [])),
  )

  static async accountInfo() {
    return AcccountInfo.fromJson(dataFrom(await UserRepository.fetchAccountInfo()))
  }

  static async getCurrencyRatioList() {
    const data = { size: 10, gameType: '1' }
    return rowsOf(CurrencyRatioBean, await callApi('/api/web/currencyRatio/list', { data }, []))
  }

  /**
   * Despite its name, this returns `true` if the account may deposit (or withdraw, if `isDeposit` is false). Also
   * `true` if the server refuses the check.
   */
  static async checkIsBlack(isDeposit: boolean) {
    const answer = await HttpService.to.httpClient.post('/api/web/pay/payCheck', {
      data: { type: isDeposit ? '1,7' : '2' },
    })
    const allowed = answer.code === 0 ? truth(answer.data.data, 'data') : true
    if (allowed === null) throw NotSuccessException.fromRespData(answer)
    return allowed
  }

  static async getRechargeConfig(currency: string) {
    return rowsOf(WalletFaitSelBean, await callApi(ApiUrls.getRechargeConfig(currency)))
  }

  static async getRechargeCryptoConfig(currency: string) {
    return rowsOf(WalletFaitSelBean, await callApi(ApiUrls.getRechargeCryptoConfig(currency)))
  }

  /** The additional form fields of a payment provider; `null` if there are none or the server refuses. */
  static async getListRechargeBank(payConfigId: Id) {
    const answer = await HttpService.to.httpClient.post('/api/web/pay/listRechargeBank', {
      data: { payConfigId },
    })
    const { data } = answer.data
    return answer.code === 0 && data ? WalletDynamicStateBean.fromJson(data) : null
  }

  static async getListPlayerDeposit(payConfigId: Id) {
    return WalletDynamicSetBean.fromJson(
      await callApi('/api/web/pay/listPlayerDeposit', { data: { payConfigId } }),
    )
  }

  /** Orders a deposit. Returns where to pay, or `null` if there is nothing left to do. */
  static async recharge(deposit: RechargeOrder) {
    const order = { ...deposit.toJson(), taskPushId: deposit.taskPushId || undefined }
    const data = await callApi('/api/web/pay/recharge', { data: order }, null)
    return data === null ? null : WalletRechargeBean.fromJson(data)
  }

  /** The amounts that must be bet before a withdrawal. `displayType` 0 and `mosaicStatus` '' mean all. */
  static async getCoinsMosaicList(
    displayType: number,
    mosaicStatus: string,
    currency: string,
    { current = 1 } = {},
  ) {
    const { records } = await callApi('/api/web/esdata/coinsMosaic/list', {
      data: {
        current,
        size: SIZE,
        currency,
        displayType: displayType || undefined,
        mosaicStatus: mosaicStatus || undefined,
      },
    })
    return rowsOf(CoinsMosaicBean, records)
  }

  static async getCashConfigCrypto(currency: string) {
    return rowsOf(SubFiatTypeBean, await callApi(ApiUrls.getCashConfig(currency)))
  }
  static getCashConfigFiat = WalletRepository.getCashConfigCrypto

  static async cashConfigFee(currency: string, network: string | null = null) {
    return WalletConfigFee.fromJson(await callApi('/api/web/cashConfig/fee', { data: { currency, network } }))
  }

  static async getAdjustDetail() {
    return WalletAdjustBean.fromJson(await callApi('/api/web/cashConfig/getAdjustDetail', {}, {}))
  }

  /** The accounts that the player has withdrawn to before. */
  static async listPlayerExchange(currency: string, type: number) {
    return rowsOf(
      ListPlayerExchange,
      await callApi('/api/web/pay/listPlayerExchange', { data: { currency, type } }),
    )
  }

  static async postListExchangeBank(currency: string) {
    return rowsOf(
      WithdrawBankBean,
      await callApi('/api/web/pay/listExchangeBank', { data: { currency } }, []),
    )
  }

  static async checkExchangeBefore(type: '1' | '2') {
    return CheckExchangeBefore.fromJson(await callApi('/api/web/pay/checkExchangeBefore', { data: { type } }))
  }

  /**
   * Orders a withdrawal. Only call this through `payOut()`, which also handles a lost response: the server may have
   * booked the withdrawal nevertheless.
   */
  static async exchange(withdrawal: ExchangeOrder) {
    return WalletExchangeBean.fromJson(await callApi('/api/web/pay/exchange', { data: withdrawal }))
  }

  static async sendWithdrawEmail(account: string) {
    await callApi('/api/web/pay/sendWithdrawEmail', { data: { account } }, null)
  }

  /** Whether the player has passed the payment service's identity check for this currency. */
  static async checkKYC(currency: string) {
    return (await WalletRepository.checkKYCStatus(currency))?.status === 'ACTIVE'
  }

  static async checkKYCStatus(currency: string): Promise<{ status?: unknown; msg?: unknown } | null> {
    const { tid, id: uid } = session.user
    return callApi('/api/web/pay/getRechargeUserKycStatus', { data: { currency, tid, uid } }, null)
  }

  /** Starts the identity check of the payment service and returns its status. */
  static async kycBank(
    currency: string,
    email: string,
    phoneNumber: string | undefined,
    tid: number,
    uid: number,
  ): Promise<string> {
    const data = { currency, uid: uid || undefined, tid: tid || undefined, email, phoneNumber }
    const { status } = await callApi('/api/web/pay/createRechargeUserKyc', { data }, {})
    return String(status ?? '')
  }

  /** The player's deposits; `status` 0 means all. */
  static async deposits(
    page: number,
    status: number,
    { beginTime, endTime, size = SIZE }: Range & { size?: number } = {},
  ) {
    return WalletDepositsEntity.fromJson(
      await callApi('/api/web/pay/listDeposits', {
        data: {
          current: page,
          size,
          createTime1: beginTime,
          createTime2: endTime,
          paymentStatus: status || undefined,
        },
      }),
    )
  }

  static async withdrawals(page: number, status: number, { beginTime, endTime }: Range = {}) {
    return WithdrawalsEntity.fromJson(
      await callApi('/api/web/pay/listWithdrawals', {
        data: {
          current: page,
          size: SIZE,
          createTime1: beginTime,
          createTime2: endTime,
          auditStatus: status || undefined,
        },
      }),
    )
  }

  /**
   * `isTip`: `true` for the player's tips, `false` for money given away in the chat. `filter`: 0 all, 1 received,
   * 2 given.
   */
  static async tips(page: number, filter: number, isTip: boolean, { beginTime, endTime }: Range = {}) {
    return WalletTipsEntity.fromJson(
      await callApi('/api/web/coins/selectPlayerCoinsById', {
        data: { current: page, size: SIZE, beginTime, endTime, op: (isTip ? TIPS : RAINS)[filter] },
      }),
    )
  }

  static async moneyRainDetail(orderNo: string) {
    return WalletRainDetailEntity.fromJson(
      await callApi('/api/web/coins/selectPlayerRainCoins', { data: { orderNo } }),
    )
  }

  /** The limits for tips: money that a player gives to another player. */
  static async tipMaxMin() {
    return TipConfigEntity.fromJson(await callApi('/api/web/chatChannel/tip-config', { data: {} }))
  }

  static async sendTipCheck(tip: Tip) {
    await callApi('/api/web/chatChannel/tipCheck', { data: tipFields(tip) }, null)
  }

  static async sendTip(tip: Tip, { emailCode, smsCode }: { emailCode?: string; smsCode?: string } = {}) {
    // The field is called `emailCode` even if the one-time code was sent by text message.
    await callApi('/api/web/chat/tip', { data: tipFields(tip, smsCode ?? emailCode) }, null)
  }

  static async sendTipEmail(account: string) {
    await callApi('/api/web/chat/sendTipEmail', { data: { account } }, null)
  }

  static async sendPhoneCode(mobile: string, mobileArea: string, areaCode: string) {
    const data = await normalizePhone({ mobile, mobileArea, areaCode })
    await callApi('/api/web/sendSmsCode', { data }, null)
  }
}

onPlayerReset(WalletRepository.getWalletInfo.drop)
