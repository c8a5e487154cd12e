/** The player has asked the system for less movement: show the results without the flights. */
export const wantsLessMotion = () =>
  globalThis.matchMedia?.('(prefers-reduced-motion: reduce)').matches ?? false
