import { readAiUsage } from '#common/admin/aiUsage.ts'
import '#server/admin/copy.ts'
import { assistantLimit, assistantOff } from '#server/admin/errors.ts'
import { saveWorkspaceRecord } from '#server/admin/shared/saveWorkspaceRecord.ts'
import type { Reading } from '#server/core/feature.ts'

/**
 * Counts what somebody wants from the assistant, as long as the owner of their workspace lets it answer. Who stands in none
 * asks for themselves. What goes on with something that has been counted is no further use.
 */
export const countAssistantUse = async ({ caller, change }: Pick<Reading, 'caller' | 'change'>, goesOn = false) =>
  caller.workspace &&
  change(c =>
    saveWorkspaceRecord(c, 'WorkspaceAIUsage', stored => {
      const { is_enabled, monthly_limit, monthly_used, used_since } = readAiUsage(stored)
      if (!is_enabled) throw assistantOff()
      if (goesOn) return {}
      if (monthly_used >= monthly_limit) throw assistantLimit()
      return { monthly_used: monthly_used + 1, used_since }
    }),
  )
