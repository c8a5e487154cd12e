/**
 * Whether the player has set his device to show fewer animations. If so, skip the animation and show its result at
 * once.
 */
export const wantsLessMotion = () =>
  globalThis.matchMedia?.('(prefers-reduced-motion: reduce)').matches ?? false
