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

/** Earlier inputs into register forms on this device, the newest first. */
export const cachedInputs = () => KxSharedPrefsUtil.getJson<CachedInput[]>(KEY) ?? []

export function storeCachedInputs(inputs: CachedInput[]) {
  void KxSharedPrefsUtil.setJson(KEY, inputs)
}

function cacheInputText(input: string, type: CacheType) {
  if (input) storeCachedInputs([{ input, type }, ...cachedInputs().filter((one) => one.input !== input)])
}

type CachedField = [CacheType, keyof registerTempModel, TextField]

function cachedFields({ forms }: RegisterController): CachedField[] {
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

/**
 * Stores the typed texts as suggestions, and in `temp` for the next visit. Leaves out passwords and one-time codes.
 */
export function cacheInputVals(register: RegisterController, temp: registerTempModel) {
  for (const [type, name, { text }] of cachedFields(register)) {
    cacheInputText(text, type)
    temp[name] = text
  }
}

/** Fills in what was typed on the last visit to the page, unless the app was restarted since. */
export function tempCacheInputData(register: RegisterController, temp: registerTempModel) {
  for (const [, name, field] of cachedFields(register)) field.text ||= temp[name]
}
