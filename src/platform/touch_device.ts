/** A phone or a tablet: the player uses a finger, and types on the screen. */
export const isTouchDevice = () => matchMedia('(pointer: coarse)').matches
