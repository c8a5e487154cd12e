/** Calls about accounts that money goes to or comes from, and about identity papers. */
const PERSONAL =
  /kyc|uploadImage$|\/pay\/(exchange|recharge|listPlayerExchange|listPlayerDeposit|listWithdrawals|listDeposits)$/i
/** The console of a build for players is open to anybody who holds the phone. */
const isPersonal = (path: string) => import.meta.env.PROD || PERSONAL.test(path)

const ALWAYS = 'password|oldPassword|newPassword|token|Token'

// A key may stand in a JSON text within the JSON: then its quotes carry backslashes, and so do those that end its
// value. A value that the log line cuts off has no end.
const secrets = (keys: string) =>
  new RegExp(`(\\\\*)"(${keys})\\1"\\s*:\\s*(?:\\1"(?:(?!(?<!\\\\)\\1").)*(?:\\1")?|[^,}\\]"\\\\]+)`, 'gs')
const inRequests = secrets(`${ALWAYS}|code|emailCode|smsCode|phoneCode|loginInfo`)
const inAnswers = secrets(ALWAYS)

/** JSON for a log line, with asterisks in place of secrets. One-time codes are secrets of requests only. */
export const maskRequest = (json: string, path = '') =>
  isPersonal(path) && json ? '***' : json.replace(inRequests, '$1"$2$1":$1"***$1"')
/** Of a personal answer only its code and message are told. */
export const maskAnswer = (json: string, path = '') =>
  isPersonal(path)
    ? json.replace(/"data"\s*:\s*[^\sn].*/s, '"data":***')
    : json.replace(inAnswers, '$1"$2$1":$1"***$1"')
