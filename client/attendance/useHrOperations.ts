import { useMemo, useSyncExternalStore } from 'react'
import { wellbeingApi } from '#client/attendance/shared/wellbeingApi.ts'
import type { EntityChangeEvent } from '#client/core/data/changes.ts'
import { createLiveAnswer } from '#client/core/data/createLiveAnswer.ts'

const concerns = ({ entity }: EntityChangeEvent) =>
  ['AttendanceRecord', 'Team', 'WorkspaceMembership', 'BusinessRoleAssignment'].includes(entity)

/** When people have worked between two instants, and for whom the person may plan. */
export function useHrOperations(from: string, to: string) {
  const live = useMemo(() => {
    const read = () => wellbeingApi.hrOperations({ from, to, __fresh: true })
    return createLiveAnswer(read, concerns)
  }, [from, to])
  return { ...useSyncExternalStore(live.subscribe, live.getSnapshot), reload: live.reload }
}
