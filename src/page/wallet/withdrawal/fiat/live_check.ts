import { onScopeDispose, watch } from 'vue'
import { isPixKey, pixKeyWarning } from '../formats'
import type { WithdrawalState } from '../withdrawal_state'

interface LiveCheck {
  fits: (account: string, keyType: string) => boolean | Promise<boolean>
  warning?: (keyType: string) => string
}

/** Withdrawal methods whose account number is checked while the player types it. */
const CHECKS: Record<string, LiveCheck> = {
  PIX: { fits: (account, keyType) => isPixKey(keyType, account), warning: pixKeyWarning },
  FPS: { fits: Boolean },
}

const DELAY = 300
const checkOf = ({ fiat }: WithdrawalState) => CHECKS[fiat.method?.type ?? '']
const keyTypeOf = ({ account }: WithdrawalState) => account.keyTypeController.text

export const liveWarning = (state: WithdrawalState) => checkOf(state)?.warning?.(keyTypeOf(state))

export function checkWhileTyping(state: WithdrawalState) {
  let timer: ReturnType<typeof setTimeout> | undefined

  async function check() {
    const field = state.account.commonAccountController
    const { text } = field
    const fits = await checkOf(state)?.fits(text, keyTypeOf(state))
    if (fits !== undefined && field.text === text) field.error = !fits
  }
  watch(
    () => [
      state.account.commonAccountController,
      state.account.commonAccountController.text,
      keyTypeOf(state),
    ],
    ([field], [before]) => {
      clearTimeout(timer)
      // Checks only what the player changes. If `field` differs from `before`, he has only switched to another
      // withdrawal method.
      if (field === before) timer = setTimeout(check, DELAY)
    },
  )
  onScopeDispose(() => clearTimeout(timer))
}
