import { normalizeWorkspaceSchedule } from '#common/calendar/workSchedule.ts'
import type { Changing } from '#server/core/feature.ts'

/** On which days people work in a workspace. */
export const readWorkSchedule = async (c: Changing, workspace: string, timeZone: string) =>
  normalizeWorkspaceSchedule((await c.systemIn(workspace).list('WorkspaceSchedule', { limit: 1 }))[0], timeZone)
