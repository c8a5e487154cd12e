/** "juan@mail.com" as "ju***@mail.com"; an address with a shorter name stays as it is. */
export const hideBeforeAt = (email: string) => email.replace(/^([^@]*)[^@]{2}@/, '$1***@')
