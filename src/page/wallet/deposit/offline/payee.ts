import type { BankAccountList, ChannelListBean, RechargeOrder } from '@/api/wallet/deposit_bean'
import { WalletRepository } from '@/api/wallet/wallet_repository'
import { insist } from '@/network/insist'

/** Where the player transfers to. */
export const payeeOf = (channel?: ChannelListBean) => channel?.bankAccountList?.[0]

const isSame = (one?: BankAccountList, other?: BankAccountList) =>
  (['bankCard', 'bankName', 'username', 'phoneNumber', 'img'] as const).every(
    (name) => one?.[name] === other?.[name],
  )
export const hasSamePayee = (one?: ChannelListBean, other?: ChannelListBean) =>
  isSame(payeeOf(one), payeeOf(other))

async function takenNow({ currency }: Partial<RechargeOrder>, { id }: ChannelListBean) {
  const methods = await insist(() => WalletRepository.getRechargeConfig(currency ?? ''))
  const channel = methods.flatMap(({ list }) => list ?? []).find((one) => one.id === id)
  return channel?.bankAccountList ?? []
}

/** Operators change their accounts, and close them. Who names another one each time takes several in turn. */
export async function isStillTaken(order: Partial<RechargeOrder>, channel: ChannelListBean) {
  const taken = await takenNow(order, channel)
  if (taken.some((one) => isSame(one, payeeOf(channel)))) return true
  const [next] = await takenNow(order, channel)
  return !isSame(taken[0], next)
}
