import { sealed } from '@/kernel/preferences'
import { session } from '@/session/session'

/** Under which the device keeps the player's open transfers. It is part of the first load. */
export const transfersKey = () => sealed(`orders_transfers_${session.user.id}`)
