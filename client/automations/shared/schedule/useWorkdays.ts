import { useRecords } from '#client/core/data/useRecords.ts'
import { normalizeWorkspaceSchedule } from '#common/calendar/workSchedule.ts'
import { browserTimeZone } from '#common/core/text/timeZones.ts'

/** On which days people work in the open workspace. */
export function useWorkdays() {
  const { records } = useRecords('WorkspaceSchedule', { limit: 1 })
  return normalizeWorkspaceSchedule(records[0], browserTimeZone())
}
