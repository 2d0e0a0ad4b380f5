import type { RecordOf } from '#common/core/records.ts'

/** The day on which the month began that this day, such as "2026-12-24", lies in. */
export function startOfUsage(today: string, resetDay: number) {
  const start = new Date(`${today}T00:00:00Z`)
  if (start.getUTCDate() < resetDay) start.setUTCMonth(start.getUTCMonth() - 1, resetDay)
  else start.setUTCDate(resetDay)
  return start.toISOString().slice(0, 10)
}

/** How much of the assistant a workspace uses, also if nothing is stored of it yet. What was used in an earlier month is over. */
export function readAiUsage(
  stored: Partial<RecordOf<'WorkspaceAIUsage'>> | null | undefined,
  today = new Date().toISOString().slice(0, 10),
) {
  const reset_day = stored?.reset_day ?? 1
  const used_since = startOfUsage(today, reset_day)
  return {
    monthly_limit: stored?.monthly_limit || 20_000,
    monthly_used: stored?.used_since === used_since ? (stored.monthly_used ?? 0) : 0,
    is_enabled: stored?.is_enabled ?? true,
    reset_day,
    used_since,
  }
}
