import { wellbeingApi } from '#client/attendance/shared/wellbeingApi.ts'
import type { EntityChangeEvent } from '#client/core/data/changes.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'

const concerns = ({ entity }: EntityChangeEvent) =>
  ['AttendanceRecord', 'Team', 'WorkspaceMembership', 'BusinessRoleAssignment'].includes(entity)

/** When people have worked between two instants, and for whom the person may plan. */
export const useHrOperations = (from: string, to: string) =>
  useAnswer(() => wellbeingApi.hrOperations({ from, to, __fresh: true }), concerns, `${from} ${to}`)
