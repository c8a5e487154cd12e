import type { SessionsRecords } from './account_entities'

export enum SessionType {
  /** Of this phone. */
  current = 'current',
  /** On another one; it can be ended. */
  removing = 'removing',
  removed = 'removed',
}

export function sessionTypeOf({ loginStatus, token }: SessionsRecords, ownToken: string): SessionType {
  if (loginStatus !== 1) return SessionType.removed
  return token === ownToken ? SessionType.current : SessionType.removing
}
