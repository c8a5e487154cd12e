/** Whether this is a phone or a tablet, with a touch screen and an on-screen keyboard. */
export const isTouchDevice = () => matchMedia('(pointer: coarse)').matches
