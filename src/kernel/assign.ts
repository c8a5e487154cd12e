/** `Object.assign()` with fields that the compiler checks. */
export const assign = <T extends object>(target: T, changes: Partial<T>): T => Object.assign(target, changes)
