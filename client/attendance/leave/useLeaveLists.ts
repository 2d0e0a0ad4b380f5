import { useSyncExternalStore } from 'react'
import { leaveBetween, leaveRequests } from '#client/attendance/shared/leaveApi.ts'
import { useLeaveNews } from '#client/attendance/shared/useLeaveNews.ts'
import type { EntityChangeEvent } from '#client/core/data/changes.ts'
import { createSharedAnswers } from '#client/core/data/createSharedAnswers.ts'
import { followWorkspace } from '#client/core/data/useRecords.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import type { Absence, LeaveRequestLists } from '#common/attendance/leave/functions.ts'

const concerns = ({ entity }: EntityChangeEvent) => ['LeaveRequest', 'Team', 'BusinessRoleAssignment'].includes(entity)

/** The tab, its number and the dialog read the same. */
const lists = createSharedAnswers<LeaveRequestLists>(
  workspaceId => leaveRequests({ workspaceId, __fresh: true }),
  concerns,
)
const absences = createSharedAnswers<{ leave: Absence[] }>(
  (workspaceId, from = '', to = '') => leaveBetween({ workspaceId, from, to, __fresh: true }),
  concerns,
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
