import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import type { Day } from '#common/core/days.ts'
import { scheduledHours } from '#common/planning/scheduledHours.ts'

/** For how many hours each person works between two days, if the workspace has said when it works. */
export function useWorkCapacity(from: Day, to: Day) {
  const { canAccessApp } = useWorkspaceAccess()
  const { records } = useRecords('WorkspaceSchedule', canAccessApp('rollcall') ? { limit: 1 } : null)
  return records[0] ? scheduledHours(records[0], from, to) : null
}
