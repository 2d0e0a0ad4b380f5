import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { RecordOf } from '#common/core/records.ts'

/** How a space or a list is doing as a project: its milestones, risks and budget. */
export const openProjectHealth = createDialog<{ of: 'Space' | 'List'; place: RecordOf<'Space'> | RecordOf<'List'> }>(
  () => import('#client/planning/health/ProjectHealthCenter.tsx'),
)
