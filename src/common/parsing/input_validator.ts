/**
 * Patterns for typed text: those with anchors test all of it, the others look for one matching
 * character.
 */
export class InputValidator {
  static readonly phoneRegex = /^[+\d]+$/
  static readonly loginPhoneRegex = /^\+\d{1,3}\d{6,12}$/
  static readonly pureNumberRegex = /^\d+$/
  static readonly chineseRegExp = /[\u4e00-\u9fa5]/
  static readonly emojiRegex = /[\u{1F300}-\u{1F64F}\u{1F680}-\u{1FAFF}\u{2600}-\u{27BF}]/u
  static readonly specialCharRegex = /[^a-zA-Z0-9]/
}
