/** Runs `work` after the next frame has been drawn, so that it doesn't delay what the player is waiting to see. */
export const afterFrame = (work: () => void) =>
  typeof requestAnimationFrame === 'function' && !document.hidden
    ? requestAnimationFrame(() => setTimeout(work))
    : setTimeout(work)

/** Runs `work` once an opening or closing animation has started. Even slow `work` doesn't interrupt it then. */
export const onceMoving = (work: () => void) => afterFrame(() => afterFrame(work))
