const WEEK_MS = 7 * 86_400_000

/** Whether something may still be changed: not seven days after somebody else has first seen it. */
export function isNewWithinWeek({ firstSeenAt }: { firstSeenAt?: string | null }, now = Date.now()) {
  const seen = Date.parse(firstSeenAt ?? '')
  return Number.isNaN(seen) || now < seen + WEEK_MS
}
