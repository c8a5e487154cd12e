/** Runs `work` once the next frame is on the screen: whatever the player waits for comes first. */
export const afterFrame = (work: () => void) =>
  typeof requestAnimationFrame === 'function' && !document.hidden
    ? requestAnimationFrame(() => setTimeout(work))
    : setTimeout(work)

/** Runs `work` once what was just opened or closed has begun to move. However long it takes, the browser moves that on. */
export const onceMoving = (work: () => void) => afterFrame(() => afterFrame(work))
