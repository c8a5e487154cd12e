import type { StrategyBean } from '@/api/chat/chat_beans'
import { ChatMessageRepository } from '@/api/chat/chat_message_repository'
import { readJson } from '@/kernel/json'
import { textForm } from '@/kernel/record'
import { KxSharedPrefsUtil } from '@/kernel/preferences'
import type { ChatState } from '../chat_state'

const STORED = 'chat_switches'

/** The chat functions that were on last time. The chat starts with them, so that its buttons don't move later. */
export const storedSwitches = () => KxSharedPrefsUtil.getJson<Partial<ChatState>>(STORED) ?? {}

function apply(state: ChatState, { strategyType, strategyCondition, strategyStatus }: StrategyBean) {
  const isOn = strategyStatus === 1
  if (strategyType === 5 && strategyCondition)
    state.needWater = textForm((readJson(strategyCondition) as { needWater?: unknown }).needWater, '') ?? ''
  else if (strategyType === 7) state.createChannelEnabled = isOn
  else if (strategyType === 9) state.translateEnabled = isOn
  else if (strategyType === 10) state.rulesEnabled = isOn
}

/** Loads which chat functions the operator has switched on. If a request fails, its functions stay as they were. */
export async function getStrategyStatus(state: ChatState) {
  state.rainEnabled = (await ChatMessageRepository.getMoneyRainConfig()).status ?? true
  for (const strategy of await ChatMessageRepository.getStrategyStatus()) apply(state, strategy)
  const { createChannelEnabled, translateEnabled, rainEnabled, rulesEnabled } = state
  void KxSharedPrefsUtil.setJson(STORED, {
    createChannelEnabled,
    translateEnabled,
    rainEnabled,
    rulesEnabled,
  })
}
