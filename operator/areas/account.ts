/*
 * Handles registration, logins, one-time codes, passwords and changes of address. A handler
 * answers with its return value and refuses by throwing a `Refusal`, which also serves as a step
 * of a normal dialogue: a request that needs a code is refused, and the app comes back with the
 * code. Codes are stored under the exact address, so sending and checking must build the same
 * text. `guard` counts tries under the account's text until `resetTries` clears them.
 */
import { accountOf, endSession, findPlayer, infoOf, known, logIn } from '../account/accounts'
import { resetTries, guard, lastGap, makePuzzle, needsPuzzle, solvePuzzle } from '../account/captcha'
import { checkCode, lastCode, phone, sendCode } from '../account/codes'
import { type Call, loggedIn, Page, Refusal, serve } from '../core'
import { COUNTRIES } from '../countries'
import { addPlayer, allPlayers, type Player } from '../players'
import { push } from '../push'
import { join } from '../refer/team'

// Players whose login asks for a code or is refused, all with the password "Demo1234".
const sample = (about: Partial<Player>) => addPlayer({ password: 'Demo1234', ...about })
accountOf(sample({ username: 'CodeByMail', email: 'mail@kelvo.test' })).codeAtLogin = 'email'
// The country code has no plus: `findPlayer` removes the plus from the typed number and then
// compares it with code and number joined, here "639181234567".
accountOf(sample({ username: 'CodeBySms', mobile: '9181234567', mobileArea: '63' })).codeAtLogin = 'mobile'
sample({ username: 'Banned', accountName: 'banned', status: 1 })

/** Finds the player who logs in. Refuses a wrong password and a banned account. */
function checkLogin({ account, mobileArea, password }: Record<string, any>) {
  const player = known(account, mobileArea)
  if (player.password !== password) throw new Refusal(10010505, 'The password is wrong')
  // Comes after the password check, so only someone with the right password learns of the ban.
  if (player.status === 1) throw new Refusal(10010513, 'This account has been banned')
  return player
}

/** Sends a one-time code, and refuses the request until it comes with that code. */
function demandCode(by: 'email' | 'mobile', address: string): never {
  // Has to come before the throw, which ends the request. The refusal carries the address as its
  // message.
  sendCode(address)
  throw new Refusal(by === 'email' ? 10010009 : 10010011, address)
}
/**
 * Gives the text under which codes are stored, for a phone "+63 9181234567".
 */
const addressOf = ({ email, mobileArea, mobile }: Player, by: 'email' | 'mobile') =>
  by === 'email' ? email : phone(mobileArea, mobile)

/** Refuses asterisks, too: the app shows addresses as "ma***@kelvo.test", but has to send them in full. */
const MAIL = /^[^\s@*]+@[^\s@]+\.[^\s@]+$/

function checkPassword(password: unknown) {
  // The letter may be a capital, and its place doesn't matter: "12345a" passes, "123456" doesn't.
  if (!/^(?=.*[a-z]).{6,}$/i.test(String(password)))
    throw new Refusal(500, 'A password has six characters or more, with a letter among them')
  return String(password)
}

/** Refuses an e-mail address, phone number or name that another player has. `own` is the player who may keep it. */
function checkFree(about: Record<string, any>, own: Player | null = null) {
  const { email, mobile, mobileArea, username } = about
  // `findPlayer` gives null for a free address. That and the player's own address both count as
  // not taken.
  const taken = (account: string, area?: string) => ![null, own].includes(findPlayer(account, area))
  if (email && taken(email)) throw new Refusal(10010502, 'This e-mail address is in use')
  if (mobile && taken(mobile, mobileArea)) throw new Refusal(10010514, 'This phone number is in use')
  // A name must differ from both names of each player, whatever the case of its letters. `own` has
  // no effect here: the callers that pass it check no name.
  const isName = (player: Player) =>
    [player.username, player.accountName].some((name) => name.toLowerCase() === username.toLowerCase())
  if (username && allPlayers().some(isName)) throw new Refusal(10010501, 'This name is in use')
}

function register({ body, headers }: Call) {
  const { email = '', mobile = '', mobileArea = '', accountName = '', username, password, areaCode } = body
  // The e-mail address wins if both are given. Null means an account with only a name or an
  // outside login, which needs no code.
  const by = email ? 'email' : mobile ? 'mobile' : null
  if (!username || !(by || accountName || body.tripartiteCode)) throw new Refusal(500, 'Something is missing')
  checkPassword(password)
  checkFree({ email, mobile, mobileArea, username })
  // Passed as `username`, so that a login name can't equal another player's shown name either.
  if (accountName) checkFree({ username: accountName })

  const country = COUNTRIES.find((one) => one.areaCode === areaCode)
  if (!country) throw new Refusal(500, 'This site does not serve your country')
  if (by) {
    const address = by === 'email' ? email : phone(mobileArea, mobile)
    // The first request has no code: it counts as a try, sends the code and ends in a refusal. The
    // app then repeats the request with the code.
    if (!body.code) {
      guard(address, body)
      demandCode(by, address)
    }
    // Uses up the code, so it stands after the other checks. A taken name or an unknown country
    // leaves the code valid for the next attempt.
    checkCode(address, body.code)
  }

  const player = addPlayer({ username, accountName, email, mobile, mobileArea, password, areaCode })
  // The country decides the currency. The first wallet must already exist, so this follows
  // `addPlayer`.
  player.areaCurrency = player.wallets[0]!.currency = country.currency
  if (body.tripartiteCode)
    Object.assign(accountOf(player), { accountType: body.type, tripartiteCode: body.tripartiteCode })
  // An unknown invitation code doesn't stop the registration; the player just joins no team.
  const inviter = body.inviteCode && allPlayers().find((one) => one.inviteCode === body.inviteCode)
  if (inviter) join(player, inviter)
  return logIn(player, headers)
}

function resetPassword(player: Player, address: string, { code, password }: Record<string, any>) {
  // Checked before the code, which works only once: after a refused password, the same code can
  // still be used.
  const fresh = checkPassword(password)
  checkCode(address, code)
  player.password = fresh
  resetTries(address)
}

serve({
  'POST /api/web/accountExist': ({ body }) => checkFree(body),

  'POST /api/web/login': ({ body, headers }) => {
    // Counts the try before the password is checked, so that wrong passwords count. The fourth try
    // in a row needs a solved puzzle.
    guard(body.account, body)
    const player = checkLogin(body)
    resetTries(body.account)
    const by = accountOf(player).codeAtLogin
    // `demandCode` throws, so no session is opened here for such a player. He gets it from
    // `loginByCode`.
    if (by) demandCode(by, addressOf(player, by))
    return logIn(player, headers)
  },
  'POST /api/web/loginByCode': ({ body, headers }) => {
    // Checks the password again, since the first step leaves nothing behind but the code.
    const player = checkLogin(body)
    checkCode(addressOf(player, accountOf(player).codeAtLogin ?? 'email'), body.code)
    return logIn(player, headers)
  },
  'POST /api/web/logout': ({ player, headers }) => {
    if (player) endSession(player, String(headers.token))
  },

  'GET /api/channelDomain/conf/:file': () =>
    new Page(
      'application/json',
      JSON.stringify({ google: { clientId: 'kelvo' }, telegram: { botId: 1000 } }),
    ),
  'POST /api/web/tripartLogin': ({ body: { type, loginInfo }, headers }) => {
    const identity = JSON.parse(loginInfo)
    // Takes the first identifier that is present. The type in front keeps equal numbers of two
    // services apart, as in "google-7" and "telegram-7".
    const tripartiteCode = `${type}-${identity.id ?? identity.sub ?? identity.email}`
    const player = allPlayers().find((one) => accountOf(one).tripartiteCode === tripartiteCode)
    if (player?.status === 1) throw new Refusal(10010513, 'This account has been banned')
    // An unknown identity gets no session. The app receives the `tripartiteCode` instead, and
    // `register` stores it with the new account.
    return player ? logIn(player, headers) : { username: '', tripartiteCode }
  },

  'POST /api/web/register': register,
  'POST /api/web/registerByCode': register,
  'POST /api/web/sendRegisterEmailCode': ({ body }) => {
    guard(body.account, body)
    sendCode(body.account)
  },
  'POST /api/web/sendSmsCode': ({ body }) => {
    const address = phone(body.mobileArea, body.mobile)
    // The limit only counts for new players. Others get codes on pages that can't show a puzzle, except for the
    // wallet.
    if (needsPuzzle(address) || !findPlayer(body.mobile, body.mobileArea)) guard(address, body)
    sendCode(address)
  },
  'POST /api/web/sendLoginEmail': ({ body }) => sendCode(known(body.account).email),

  'POST /api/web/recoverPassword': ({ body }) => sendCode(known(body.account).email),
  'POST /api/web/resetPasswordByEmailCode': ({ body }) => {
    const player = known(body.email)
    // Uses the stored address, as `recoverPassword` does when it sends the code. The typed one may
    // differ in capitals, and then no code would be found.
    resetPassword(player, player.email, body)
  },
  'POST /api/web/resetPasswordByCode': ({ body }) =>
    resetPassword(known(body.mobile, body.mobileArea), phone(body.mobileArea, body.mobile), body),
  'POST /api/web/player/updatePassword': (call) => {
    const player = loggedIn(call)
    if (player.password !== call.body.oldPassword) throw new Refusal(10010505, 'The old password is wrong')
    // A refused password throws before the assignment, so the old one stays.
    player.password = checkPassword(call.body.password)
  },

  'POST /api/web/player/getSecurityCode': makePuzzle,
  'POST /api/web/player/verifyCaptchaPosition': ({ body }) => {
    // Throws its own refusal if the piece misses the gap, so the success below is reached only
    // with a solved puzzle.
    solvePuzzle(body)
    // The app recognises a solved puzzle by this message.
    throw new Refusal(0, 'success')
  },

  'GET /api/web/player/getRwInfo': (call) => infoOf(loggedIn(call)),
  'POST /api/web/player/updateEmail': (call) => {
    const player = loggedIn(call)
    const { account: email } = call.body
    if (!MAIL.test(email)) throw new Refusal(500, 'account 不是一个合法的电子邮件地址')
    checkFree({ email }, player)
    // Read before the new address is stored; afterwards the flag would be 0 for everyone.
    const firstSaveFlag = player.email ? 0 : 1
    // Saving the same address again keeps its verification. The comparison needs the old address,
    // so it comes before the assignment.
    if (email !== player.email) accountOf(player).verifyEmail = 0
    player.email = email
    return { firstSaveFlag, verifyEmail: accountOf(player).verifyEmail }
  },
  'POST /api/web/player/updatePhone': (call) => {
    const player = loggedIn(call)
    const { mobile, mobileArea } = call.body
    if (!/^\d{6,12}$/.test(mobile)) throw new Refusal(10010509, 'This is no phone number')
    checkFree({ mobile, mobileArea }, player)
    const firstSaveFlag = player.mobile ? 0 : 1
    // A new country code alone also ends the verification.
    if (mobile !== player.mobile || mobileArea !== player.mobileArea) accountOf(player).verifyMobile = 0
    Object.assign(player, { mobile, mobileArea })
    return { firstSaveFlag, verifyMobile: accountOf(player).verifyMobile }
  },
  'POST /api/web/player/sendRwEmail': (call) => {
    const { account: email } = call.body
    if (!MAIL.test(email)) throw new Refusal(500, 'This is no e-mail address')
    checkFree({ email }, loggedIn(call))
    sendCode(email)
  },
  'POST /api/web/player/bindEmailByCode': (call) => {
    const player = loggedIn(call)
    const { email, code } = call.body
    // Checked again here, because another player may have taken the address since the code was
    // sent.
    checkFree({ email }, player)
    checkCode(email, code, { isKept: true })
    player.email = email
    accountOf(player).verifyEmail = 1
  },
  'POST /api/web/player/bindPhone': (call) => {
    const player = loggedIn(call)
    const { mobile, mobileArea, code } = call.body
    checkFree({ mobile, mobileArea }, player)
    // The address must be put together just as in `sendSmsCode`, or the code isn't found.
    checkCode(phone(mobileArea, mobile), code, { isKept: true })
    Object.assign(player, { mobile, mobileArea })
    accountOf(player).verifyMobile = 1
  },

  // For tests and for trying things by hand

  'GET /operator/codes': ({ query }) => lastCode(query.get('account') ?? ''),
  'GET /operator/captcha': lastGap,
  /** Ends all sessions of a player and logs out his phones, as after a login on another device. */
  'POST /operator/end_sessions': ({ body }) => {
    const player = known(body.account)
    push('player_disconnection', null, (client) => client.playerId === player.id)
    // Ended sessions stay in the list with `loginStatus` 0, so the list keeps its length during
    // the loop, and ending one twice changes nothing in it.
    for (const { token } of accountOf(player).sessions) endSession(player, token)
  },
  /** Changes fields of a player: `{ account: 'demo', status: 1 }` bans him. */
  'POST /operator/player': ({ body: { account, ...changes } }) => void Object.assign(known(account), changes),
})
