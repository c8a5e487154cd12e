/** Reads a date such as "1990-11-05" or "05-11-1990". Returns `null` for an invalid one. */
export function dayFrom(text: unknown): Date | null {
  const parts = /^(\d{1,4})-(\d{1,2})-(\d{1,4})$/.exec(String(text))?.slice(1) ?? []
  // Brings both forms into the order year, month, day: "05-11-1990" becomes 1990, 11, 05.
  if (parts[2]?.length === 4) parts.reverse()
  const [year, month, day] = parts.map(Number)
  if (parts[0]?.length !== 4) return null
  const date = new Date(Date.UTC(year!, month! - 1, day))
  // `Date.UTC` rolls impossible days over, so 1990-02-31 would become 3 March. Comparing month and
  // day catches that.
  return date.getUTCMonth() === month! - 1 && date.getUTCDate() === day ? date : null
}

export function yearsSince(day: Date) {
  const now = new Date()
  const birthday = Date.UTC(now.getUTCFullYear(), day.getUTCMonth(), day.getUTCDate())
  // Takes off a year while this year's birthday, at midnight UTC, is still to come. On the day
  // itself the new age counts.
  return now.getUTCFullYear() - day.getUTCFullYear() - (birthday > now.getTime() ? 1 : 0)
}
