import type { AutomationSchedule } from '#common/automations/schedule.ts'
import { normalizeWorkspaceSchedule } from '#common/calendar/workSchedule.ts'
import type { Changing } from '#server/core/feature.ts'

/** On which days people work in a workspace. */
export const readWorkSchedule = async (c: Changing, workspace: string, timeZone: string) =>
  normalizeWorkspaceSchedule((await c.systemIn(workspace).list('WorkspaceSchedule', { limit: 1 }))[0], timeZone)

export const goesByWorkdays = ({ workingDay }: AutomationSchedule) => !!workingDay && workingDay !== 'NONE'

/** The same for a schedule: read only for those that go by it. */
export const readWorkdays = async (c: Changing, workspace: string, schedule: AutomationSchedule) =>
  goesByWorkdays(schedule) ? readWorkSchedule(c, workspace, schedule.timezone) : undefined
