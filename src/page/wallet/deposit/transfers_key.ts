import { session } from '@/session/session'

/** Under which the device keeps the player's open transfers, sealed. It is part of the first load. */
export const transfersKey = () => `orders_transfers_${session.user.id}`
