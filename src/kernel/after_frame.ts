/** Runs `work` once the next frame is on the screen: whatever the player waits for comes first. */
export const afterFrame = (work: () => void) =>
  typeof requestAnimationFrame === 'function' && !document.hidden
    ? requestAnimationFrame(() => setTimeout(work))
    : setTimeout(work)

/** Runs `work` once what has just been opened or closed moves. The browser moves it on, however long that takes. */
export const onceMoving = (work: () => void) => afterFrame(() => afterFrame(work))
