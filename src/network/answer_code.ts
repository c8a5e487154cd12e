/** The error codes of the server that the app reacts to. For all others it just shows the server's message. */
export enum AnswerCode {
  sessionEnded = 401,
  serverError = 500,
  bannedOutsideLogin = 10010008,
  emailCodeWanted = 10010009,
  wrongCode = 10010010,
  smsCodeWanted = 10010011,
  giftNeedsTurnover = 10010100,
  nameInUse = 10010501,
  emailInUse = 10010502,
  noAccount = 10010503,
  accountRefused = 10010504,
  wrongPassword = 10010505,
  noPhoneNumber = 10010509,
  banned = 10010513,
  phoneInUse = 10010514,
  loginRefused = 10010535,
  captchaWanted = 10010536,
  tipNeedsTurnover = 10010702,
  rainNeedsTurnover = 10010803,
  chatNeedsTurnover = 10021000,
  muted = 10021002,
  chatTooFast = 10021003,
  chatWarning = 10021026,
  /** This player may not play the game. */
  gameForbidden = 10041008,
  /** The game is closed to the player while he unlocks his first-deposit bonus. */
  gameLocked = 10042002,
  /** The player has no spins left, or a new round of the prize wheel has begun. */
  noSpins = 10140014,
  /** The prize wheel has changed since its data was loaded. */
  wheelChanged = 10140016,
  /** The player must wait before he can cash out again. The message is the time when he can. */
  cashOutTooEarly = 10200016,
}
