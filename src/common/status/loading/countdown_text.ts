/**
 * Formats a whole number of seconds as a clock, with days in front only from 86,400 seconds on.
 */
const twoDigits = (number: number) => String(number).padStart(2, '0')

/** Turns seconds into "23:59:59", or "1d 23:59:59". */
export function countdownText(seconds: number) {
  const days = Math.floor(seconds / 86400)
  const clock = [Math.floor((seconds % 86400) / 3600), Math.floor((seconds % 3600) / 60), seconds % 60]
  return (days ? `${days}d ` : '') + clock.map(twoDigits).join(':')
}
