/** Masks "juan@mail.com" as "ju***@mail.com". An address with a single letter before its "@" stays as it is. */
export const hideBeforeAt = (email: string) => email.replace(/^([^@]*)[^@]{2}@/, '$1***@')
