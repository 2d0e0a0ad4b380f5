const minuteMs = 60_000
const dayMs = 86_400_000

/**
 * When to try again what was due for a task that lies in the archive, or in Deleted items, alone or with a place around it: soon if it could not be done
 * only now, as that may be undone at once, and less and less often after that.
 */
export function lookAgain(due: string) {
  const now = Date.now()
  return new Date(now + Math.min(dayMs, Math.max(minuteMs, now - Date.parse(due))))
}
