import type { RecordOf } from '#common/core/records.ts'

/** How much of the assistant a workspace uses, also if nothing is stored of it yet. */
export const readAiUsage = (stored: Partial<RecordOf<'WorkspaceAIUsage'>> | null | undefined) => ({
  monthly_limit: stored?.monthly_limit || 20_000,
  monthly_used: stored?.monthly_used ?? 0,
  is_enabled: stored?.is_enabled ?? true,
  reset_day: stored?.reset_day ?? 1,
})
