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

/** The documents by their code, which counts from 1. The older forms call the first one by another name. */
const listFrom = (first: TextKey) => [first, ...others].map((label, i) => ({ value: i + 1, label }))
export const idTypeList = listFrom('auth_id_code')
export const accountIdTypeList = listFrom('auth_id_card')

export const ID_CARD = 1
const PASSPORT = 2

/** The document that the server names; a passport, unless told otherwise, when it names none. */
export const idTypeOf = (typeCode: number | null, otherwise = PASSPORT) =>
  idTypeList.some(({ value }) => value === typeCode) ? typeCode! : otherwise
