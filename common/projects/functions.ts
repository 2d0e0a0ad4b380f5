import { change, read } from '#common/core/functions.ts'
import type { RecordOf, Records } from '#common/core/records.ts'
import type { WorkHealth } from '#common/projects/workHealth.ts'

/** How a space or a list is doing on the caller's day, as far as they see its tasks. */
export const getProjectHealth = read<(input: { kind: 'Space' | 'List'; id: string; today: string }) => WorkHealth>({
  isDirect: true,
})

/** Keeps what somebody has changed in the budget of a project. There is one for each, whoever saves it first. */
export const saveProjectBudget = change<
  (input: {
    kind: 'Space' | 'List'
    id: string
    changes: Partial<Pick<Records['ProjectBudget'], 'allocated' | 'spent' | 'currency'>>
  }) => RecordOf<'ProjectBudget'>
>({ cooldownMs: 0 })
