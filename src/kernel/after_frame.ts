/** Runs `work` once the next frame is on the screen: whatever the player waits for comes first. */
export const afterFrame = (work: () => void) =>
  typeof requestAnimationFrame === 'function' && !document.hidden
    ? requestAnimationFrame(() => setTimeout(work))
    : setTimeout(work)
