import type { EntityChangeEvent } from '#client/core/data/changes.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { getWorkReportScopes } from '#client/planning/data.ts'

/** These may change what somebody can report on. */
const concerns = ({ entity }: EntityChangeEvent) =>
  ['Team', 'WorkspaceMembership', 'EntityAccess', 'Space', 'List'].includes(entity)

/** On whose work, and on which places, the person may report. */
export const useWorkReportScopes = () => useAnswer(() => getWorkReportScopes({}), concerns)
