const ALWAYS = 'password|oldPassword|newPassword|token|Token'
const IN_REQUESTS = `${ALWAYS}|code|emailCode|smsCode`

// A value is a text, perhaps cut off, or anything up to the next separator. The keys may stand in a JSON text
// within JSON, where every quote is escaped.
const values = (keys: string) =>
  new RegExp(
    `(\\\\*"(?:${keys})\\\\*"\\s*:\\s*)(?:\\\\+"(?:[^"\\\\]|\\\\+[^"\\\\])*(?:\\\\+")?|"(?:[^"\\\\]|\\\\.)*"?|[^,}\\]]+)`,
    'g',
  )
const inRequests = values(IN_REQUESTS)
const inAnswers = values(ALWAYS)

/** JSON for a log line, with asterisks in place of secrets. One-time codes are secrets of requests only. */
export const maskRequest = (json: string) => json.replace(inRequests, '$1"***"')
export const maskAnswer = (json: string) => json.replace(inAnswers, '$1"***"')
