const others = [
  'auth_passport',
  'auth_driver_license',
  'auth_identification_number',
  'auth_identification_code',
  'auth_personal_identification_code',
  'auth_foreigners_id',
  'auth_special_permit',
]

/** The documents by their code, which counts from 1. The older forms call the first one by another name. */
export const idTypeList = ['auth_id_code', ...others]
export const accountIdTypeList = ['auth_id_card', ...others]

/** The place in the list of a document that the server names; a passport, unless told otherwise, when it names none. */
export const idTypeIndexOf = (typeCode: number | null, otherwise = 1) =>
  typeCode !== null && typeCode >= 1 && typeCode <= idTypeList.length ? typeCode - 1 : otherwise
