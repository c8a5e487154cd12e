/** Requests with payment accounts or identity documents. */
const PERSONAL =
  /kyc|uploadImage$|\/pay\/(exchange|recharge|listPlayerExchange|listPlayerDeposit|listWithdrawals|listDeposits)$/i
/** In a production build, all requests count as personal: anybody who holds the phone can read its console. */
const isPersonal = (path: string) => import.meta.env.PROD || PERSONAL.test(path)

const ALWAYS = 'password|oldPassword|newPassword|token|Token'

/**
 * Matches these keys and their values in JSON. The JSON may itself be a text in other JSON, so that its quotes have
 * backslashes: `"loginInfo":"{\"token\":\"abc\"}"`. The last value may lack its closing quote, since long logs are cut.
 */
const secrets = (keys: string) =>
  new RegExp(`(\\\\*)"(${keys})\\1"\\s*:\\s*(?:\\1"(?:(?!(?<!\\\\)\\1").)*(?:\\1")?|[^,}\\]"\\\\]+)`, 'gs')
const inRequests = secrets(`${ALWAYS}|code|emailCode|smsCode|phoneCode|loginInfo`)
const inAnswers = secrets(ALWAYS)

/** Replaces the secrets in a request's JSON with asterisks, for the log. One-time codes are secrets here. */
export const maskRequest = (json: string, path = '') =>
  isPersonal(path) && json ? '***' : json.replace(inRequests, '$1"$2$1":$1"***$1"')
/** Replaces the secrets in a response's JSON with asterisks. Of a personal response, only code and message are kept. */
export const maskAnswer = (json: string, path = '') =>
  isPersonal(path)
    ? json.replace(/"data"\s*:\s*[^\sn].*/s, '"data":***')
    : json.replace(inAnswers, '$1"$2$1":$1"***$1"')
