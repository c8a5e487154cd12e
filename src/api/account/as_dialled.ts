const isNumber = (text: unknown) => typeof text === 'string' && /^\+?\d+$/.test(text)

/**
 * A phone number goes out the same however it was typed: it is the player's name at the next login. What a call sends
 * is given as it is when it holds none.
 */
export async function asDialled<T>(data: T): Promise<T> {
  const { mobileArea, mobile, account } = (data ?? {}) as Record<string, unknown>
  const key = isNumber(mobile) ? 'mobile' : isNumber(account) ? 'account' : null
  if (!key || !mobileArea) return data
  const { nationalNumber } = await import('@/common/validators/phone_number')
  return { ...data, [key]: nationalNumber(String(mobileArea), String(key === 'mobile' ? mobile : account)) }
}
