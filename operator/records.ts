/** One page of a list, in the form that all paged answers have. */
export function pageOf<T>(rows: T[], { current = 1, size = 20 }: { current?: number; size?: number }) {
  const from = (current - 1) * size
  return {
    current,
    pages: Math.ceil(rows.length / size),
    records: rows.slice(from, from + size),
    size,
    total: rows.length,
  }
}

export const MINUTE = 60_000
export const HOUR = 60 * MINUTE
export const DAY = 24 * HOUR

/** Writes a time as "2026-03-05 14:07:09", in the operator's time zone (UTC+8). */
export const timeText = (time: number) =>
  new Date(time + 8 * HOUR).toISOString().slice(0, 19).replace('T', ' ')
export const dayText = (time: number) => timeText(time).slice(0, 10)

/** Whether a time lies between two texts such as "2026-3-5 0:0:0". Without a text there is no limit on that side. */
export function within(time: number, from?: string | null, to?: string | null) {
  return (!from || time >= parse(from)) && (!to || time < parse(to) + 1000)
}
function parse(text: string) {
  const [year, month, day, hour = 0, minute = 0, second = 0] = text.split(/\D+/).map(Number)
  return Date.UTC(year!, month! - 1, day, hour, minute, second) - 8 * HOUR
}

/** Random numbers that repeat for the same seed, so that sample data is the same after each restart. */
export function seededRandom(seed: number) {
  let state = Math.imul(seed + 1, 0x9e3779b1)
  const next = () => {
    state = (state + 0x6d2b79f5) | 0
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state)
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32
  }
  return {
    next,
    between: (low: number, high: number) => low + Math.floor(next() * (high - low + 1)),
    pick: <T>(choices: readonly T[]) => choices[Math.floor(next() * choices.length)]!,
  }
}
