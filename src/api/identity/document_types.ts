import type { TextKey } from '@/translation/message'

const others: TextKey[] = [
  'auth_passport',
  'auth_driver_license',
  'auth_identification_number',
  'auth_identification_code',
  'auth_personal_identification_code',
  'auth_foreigners_id',
  'auth_special_permit',
]

/**
 * The document types that an identity form offers. Each value is the server's code for the type. `first` is the name
 * of type 1, the only one whose name differs between the forms.
 */
const listFrom = (first: TextKey) => [first, ...others].map((label, i) => ({ value: i + 1, label }))
export const idTypeList = listFrom('auth_id_code')
export const accountIdTypeList = listFrom('auth_id_card')

export const ID_CARD = 1
const PASSPORT = 2

/** Returns `typeCode`, or `fallback` if the server sent none or an unknown one. */
export const idTypeOf = (typeCode: number | null, fallback = PASSPORT) =>
  idTypeList.some(({ value }) => value === typeCode) ? typeCode! : fallback
