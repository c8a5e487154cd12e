import type { PrivacyEntity } from './account_entities'
import type { PrivacySwitches } from './personal_center_repository'

type Switch = keyof PrivacySwitches

export const isOn = (value: number | null) => value === 0
export const toggled = (value: number | null) => (isOn(value) ? 1 : 0)

export const isChanged = (edited: PrivacyEntity, saved: PrivacyEntity, switches: readonly Switch[]) =>
  switches.some((one) => edited[one] !== saved[one])

/**
 * Returns the values of these switches for the server. Switches that the server hasn't returned are left out, because
 * sending 0 would turn them on.
 */
export const switchesToSend = (edited: PrivacyEntity, switches: readonly Switch[]): PrivacySwitches =>
  Object.fromEntries(switches.flatMap((one) => (edited[one] === null ? [] : [[one, edited[one]]])))
