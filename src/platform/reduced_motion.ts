/** Whether the player has set his device to show fewer animations. Then show the result without the movement. */
export const wantsLessMotion = () =>
  globalThis.matchMedia?.('(prefers-reduced-motion: reduce)').matches ?? false
