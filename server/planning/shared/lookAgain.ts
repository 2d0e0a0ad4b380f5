const minuteMs = 60_000
const hourMs = 60 * minuteMs
const dayMs = 24 * hourMs

/**
 * When to try again what was due for a task that lies in the archive, or in Deleted items, alone or with a place around it: soon if it could not be done
 * only now, as that may be undone at once, then each hour, and after a day once a day.
 */
export function lookAgain(due: string) {
  const now = Date.now()
  const late = now - Date.parse(due)
  return new Date(now + (late > dayMs ? dayMs : Math.min(hourMs, Math.max(minuteMs, late))))
}
