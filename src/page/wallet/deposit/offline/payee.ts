import type { ChannelListBean } from '@/api/wallet/deposit_bean'

/** The bank account that takes the player's transfer. */
export const payeeOf = (channel?: ChannelListBean) => channel?.bankAccountList?.[0]
