import type { IncomingHttpHeaders } from 'node:http'
import { Refusal } from '../core'
import { COUNTRIES } from '../countries'
import type { Papers } from '../identity/papers'
import { allPlayers, closeSession, openSession, type Player } from '../players'
import { awardsOf, levelOf, thresholdOf } from './vip_levels'

/** What the operator stores about an account, besides the fields of `Player`. */
export interface Account {
  /** How the player has registered. */
  accountType: 'email' | 'mobile' | 'normal' | 'google' | 'telegram'
  verifyEmail: 0 | 1
  verifyMobile: 0 | 1
  /** Where the one-time code for each login is sent. Absent if the password is enough. */
  codeAtLogin?: 'email' | 'mobile'
  /** The Google or Telegram account that the player logs in with. */
  tripartiteCode?: string
  experience: number
  headImg: string
  /** The papers for the identity check, by level. */
  kyc: Record<string, Papers>
  /** The newest first. */
  sessions: Session[]
}

export interface Session {
  token: string
  /** 1 while the session lasts, 0 after it has ended. */
  loginStatus: 0 | 1
  lastLoginTimeLong: number
  loginDeviceCode: string
  loginDeviceSys: string
  sysVersion: string
}

export function accountOf(player: Player): Account {
  return (player.more.account ??= {
    accountType: player.email ? 'email' : player.mobile ? 'mobile' : 'normal',
    verifyEmail: player.email ? 1 : 0,
    verifyMobile: player.mobile ? 1 : 0,
    experience: thresholdOf(player.vipLevel) * 1.4,
    headImg: '',
    kyc: {},
    sessions: [],
  } satisfies Account)
}

/** Finds a player by e-mail address, login ID or phone number, with or without the country code. */
export function findPlayer(account: string, mobileArea = ''): Player | null {
  const name = account.trim().toLowerCase()
  const number = name.replace(/[+\s]/g, '')
  const area = mobileArea.replace('+', '')
  const isPhoneOf = ({ mobile, mobileArea: own }: Player) =>
    number === own + mobile || (number === mobile && (area === '' || area === own))
  return (
    allPlayers().find(
      (player) =>
        (player.email && player.email.toLowerCase() === name) ||
        (player.accountName && player.accountName.toLowerCase() === name) ||
        (player.mobile && isPhoneOf(player)),
    ) ?? null
  )
}

export function known(account: string, mobileArea?: string | null): Player {
  const player = findPlayer(account, mobileArea ?? '')
  if (!player) throw new Refusal(10010503, 'This account does not exist')
  return player
}

/** The country code of the player's phone number. Without a number, that of his country. */
const areaOf = ({ mobileArea, areaCode }: Player) =>
  mobileArea || COUNTRIES.find((one) => one.areaCode === areaCode)!.mobileArea

/** The account's data, as the player's own pages get it. */
export function infoOf(player: Player) {
  const { email, mobile, areaCode, areaCurrency, inviteCode, status, username } = player
  const account = accountOf(player)
  const level = (player.vipLevel = levelOf(account.experience))
  return {
    playerId: player.id,
    username,
    registerType: account.accountType,
    accountType: account.accountType,
    verifyEmail: account.verifyEmail,
    email,
    verifyMobile: account.verifyMobile,
    mobile,
    mobileArea: areaOf(player),
    areaCode,
    areaCurrency,
    inviteCode,
    status,
    kycLevel: Object.values(account.kyc).filter(({ auditStatus }) => auditStatus === 1).length,
    kycAuditStatus: account.kyc['2']?.auditStatus ?? account.kyc['1']?.auditStatus ?? null,
    channel: 1000,
    vipWealStatus: awardsOf(player).size ? 1 : 0,
    vipLevel: level,
    headImg: account.headImg,
    experience: account.experience.toFixed(2),
    currentLevelValue: String(thresholdOf(level)),
    nextLevelValue: String(thresholdOf(level + 1)),
  }
}

/** Opens a session. Returns the API's answer to a login. */
export function logIn(player: Player, headers: IncomingHttpHeaders) {
  const token = openSession(player)
  accountOf(player).sessions.unshift({
    token,
    loginStatus: 1,
    lastLoginTimeLong: Date.now(),
    loginDeviceCode: String(headers.devicecode ?? ''),
    loginDeviceSys: String(headers.sourcetype ?? ''),
    sysVersion: `${headers.sourcetype ?? ''} ${headers.version ?? ''}`.trim(),
  })
  return { ...infoOf(player), id: player.id, tid: 10, token, accountName: player.accountName }
}

export function endSession(player: Player, token: string) {
  closeSession(token)
  const session = accountOf(player).sessions.find((one) => one.token === token)
  if (session) session.loginStatus = 0
}
