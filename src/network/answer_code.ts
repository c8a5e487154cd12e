/** The error codes of the server that the app reacts to. For all others it just shows the server's message. */
export enum AnswerCode {
  sessionEnded = 401,
  emailCodeWanted = 10010009,
  wrongCode = 10010010,
  smsCodeWanted = 10010011,
  nameInUse = 10010501,
  emailInUse = 10010502,
  noAccount = 10010503,
  wrongPassword = 10010505,
  noPhoneNumber = 10010509,
  banned = 10010513,
  phoneInUse = 10010514,
  captchaWanted = 10010536,
  tipNeedsTurnover = 10010702,
}
