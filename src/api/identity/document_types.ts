const others = [
  'Passport',
  "Driver's License",
  'Tax Identification Number',
  'Identification Code For Workers',
  'Personal Identification Code',
  'Foreigners ID Card',
  'Special Permit Of Stay',
]

/** The documents by their code, which counts from 1. The older forms call the first one by another name. */
export const idTypeList = ['ID Code', ...others]
export const accountIdTypeList = ['ID Card', ...others]

/** The place in the list of a document that the server names; a passport when it names none. */
export const idTypeIndexOf = (typeCode: number | null) =>
  typeCode !== null && typeCode >= 1 && typeCode <= idTypeList.length ? typeCode - 1 : 1
