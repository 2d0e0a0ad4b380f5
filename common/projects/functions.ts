import { read } from '#common/core/functions.ts'
import type { WorkHealth } from '#common/projects/workHealth.ts'

/** How a space or a list is doing on the caller's day, as far as they see its tasks. */
export const getProjectHealth = read<(input: { kind: 'Space' | 'List'; id: string; today: string }) => WorkHealth>({
  isDirect: true,
})
