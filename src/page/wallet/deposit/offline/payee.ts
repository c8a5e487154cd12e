import type { ChannelListBean } from '@/api/wallet/deposit_bean'

/** Returns the bank account that the player has to transfer his deposit to. */
export const payeeOf = (channel?: ChannelListBean) => channel?.bankAccountList?.[0]
