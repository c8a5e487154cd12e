import { KxSharedPrefsUtil, sealed } from '@/kernel/preferences'
import type { TextField } from '@/kernel/text_field'
import type { registerTempModel } from '@/page/root/root_state'
import type { RegisterController } from '../register/register_controller'

type CacheType = 'email' | 'username_email' | 'username_phone' | 'username_normal' | 'phone' | 'normal'

export interface CachedInput {
  input: string
  type: CacheType
}

const KEY = sealed('register_input')

/** What players have typed into register forms on this device, the newest first. */
export const cachedInputs = () => KxSharedPrefsUtil.getJson<CachedInput[]>(KEY) ?? []

export function storeCachedInputs(inputs: CachedInput[]) {
  void KxSharedPrefsUtil.setJson(KEY, inputs)
}

function cacheInputText(input: string, type: CacheType) {
  if (input) storeCachedInputs([{ input, type }, ...cachedInputs().filter((one) => one.input !== input)])
}

type Kept = [CacheType, keyof registerTempModel, TextField]

function keptOf({ forms }: RegisterController): Kept[] {
  const { email, mobile, normal } = forms
  return [
    ['email', 'email', email.contact],
    ['username_email', 'usernameEmail', email.userNameController],
    ['username_phone', 'usernamePhone', mobile.userNameController],
    ['username_normal', 'usernameNormal', normal.userNameController],
    ['phone', 'phone', mobile.contact],
    ['normal', 'normal', normal.contact],
  ]
}

/** Keeps all but passwords and codes, for the next visit and as suggestions. */
export function cacheInputVals(register: RegisterController, temp: registerTempModel) {
  for (const [type, name, { text }] of keptOf(register)) {
    cacheInputText(text, type)
    temp[name] = text
  }
}

/** Puts back what this run's last visit left. */
export function tempCacheInputData(register: RegisterController, temp: registerTempModel) {
  for (const [, name, field] of keptOf(register)) field.text ||= temp[name]
}
