import '#server/admin/copy.ts'
import { readAiUsage } from '#common/admin/aiUsage.ts'
import { saveWorkspaceRecord } from '#server/admin/shared/saveWorkspaceRecord.ts'
import { Refusal } from '#server/core/errors.ts'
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
      if (!is_enabled)
        throw new Refusal(403, 'ASSISTANT_OFF', 'The owner of this workspace has turned the assistant off.')
      if (goesOn) return {}
      if (monthly_used >= monthly_limit)
        throw new Refusal(
          409,
          'ASSISTANT_LIMIT',
          'The assistant has answered as often as this workspace allows each month.',
        )
      return { monthly_used: monthly_used + 1, used_since }
    }),
  )
