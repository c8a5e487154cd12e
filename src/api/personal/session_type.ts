import type { SessionsRecords } from './account_entities'

export enum SessionType {
  /** The session on this phone. */
  current = 'current',
  /** A session on another device. The player can end it. */
  removing = 'removing',
  removed = 'removed',
}

export function sessionTypeOf({ loginStatus, token }: SessionsRecords, ownToken: string): SessionType {
  if (loginStatus !== 1) return SessionType.removed
  return token === ownToken ? SessionType.current : SessionType.removing
}
