import { useSyncExternalStore } from 'react'
import { leaveBetween, leaveRequests } from '#client/attendance/shared/leaveApi.ts'
import { useLeaveNews } from '#client/attendance/shared/useLeaveNews.ts'
import type { EntityChangeEvent } from '#client/core/data/changes.ts'
import { createLiveAnswer } from '#client/core/data/createLiveAnswer.ts'
import { followWorkspace } from '#client/core/data/useRecords.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import type { Absence, LeaveRequestLists } from '#common/attendance/leave/functions.ts'

const concerns = ({ entity }: EntityChangeEvent) => ['LeaveRequest', 'Team', 'BusinessRoleAssignment'].includes(entity)

type Live<Answer> = ReturnType<typeof createLiveAnswer<Answer>>

/** The tab, its number and the dialog read the same, each workspace once. */
function createShared<Answer>(read: (workspaceId: string, ...more: string[]) => Promise<Answer>) {
  const known = new Map<string, Live<Answer>>()
  return (...about: [workspaceId: string, ...more: string[]]) => {
    const key = about.join(' ')
    const live = known.get(key) ?? createLiveAnswer(() => read(...about), concerns)
    known.set(key, live)
    return live
  }
}
const lists = createShared<LeaveRequestLists>(workspaceId => leaveRequests({ workspaceId, __fresh: true }))
const absences = createShared<{ leave: Absence[] }>((workspaceId, from = '', to = '') =>
  leaveBetween({ workspaceId, from, to, __fresh: true }),
)

export const useOpenWorkspaceId = () => useSyncExternalStore(followWorkspace, getActiveWorkspaceId)

/** All leave that has to do with the person in the open workspace. */
export function useLeaveLists() {
  useLeaveNews()
  const { subscribe, getSnapshot, reload } = lists(useOpenWorkspaceId())
  return { ...useSyncExternalStore(subscribe, getSnapshot), reload }
}

/** Who of the open workspace is away between two instants. */
export function useAbsences(from: string, to: string) {
  const workspaceId = useOpenWorkspaceId()
  useLeaveNews(workspaceId)
  const { subscribe, getSnapshot, reload } = absences(workspaceId, from, to)
  return { ...useSyncExternalStore(subscribe, getSnapshot), reload }
}
