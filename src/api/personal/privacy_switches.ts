import type { PrivacyEntity } from './account_entities'
import type { PrivacySwitches } from './personal_center_repository'

type Switch = keyof PrivacySwitches

export const isOn = (value: number | null) => value === 0
export const toggled = (value: number | null) => (isOn(value) ? 1 : 0)

export const isChanged = (edited: PrivacyEntity, saved: PrivacyEntity, switches: readonly Switch[]) =>
  switches.some((one) => edited[one] !== saved[one])

/** What to send of some switches. One that the server has never told stays out: 0 would turn it on. */
export const switchesToSend = (edited: PrivacyEntity, switches: readonly Switch[]): PrivacySwitches =>
  Object.fromEntries(switches.flatMap((one) => (edited[one] === null ? [] : [[one, edited[one]]])))
