const isNumber = (text: unknown) => typeof text === 'string' && /^\+?\d+$/.test(text)

/**
 * Converts the phone number in a request's data to its national form, so that the player can log in however he types
 * it. Data without a phone number is returned as it is.
 */
export async function normalizePhone<T>(data: T): Promise<T> {
  const { mobileArea, mobile, account } = (data ?? {}) as Record<string, unknown>
  const key = isNumber(mobile) ? 'mobile' : isNumber(account) ? 'account' : null
  if (!key || !mobileArea) return data
  const { nationalNumber } = await import('@/common/validators/phone_number')
  return { ...data, [key]: nationalNumber(String(mobileArea), String(key === 'mobile' ? mobile : account)) }
}
