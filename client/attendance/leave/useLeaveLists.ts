import { leaveBetween, leaveRequests } from '#client/attendance/shared/leaveApi.ts'
import type { EntityChangeEvent } from '#client/core/data/changes.ts'
import { createSharedAnswers } from '#client/core/data/createSharedAnswers.ts'
import { useLeaveNews } from '#client/core/live/useLeaveNews.ts'
import { useActiveWorkspaceId } from '#client/core/session/useActiveWorkspaceId.ts'

const concerns = ({ entity }: EntityChangeEvent) => ['LeaveRequest', 'Team', 'BusinessRoleAssignment'].includes(entity)

/** The tab, its number and the dialog read the same. */
const useLists = createSharedAnswers((workspaceId: string) => leaveRequests({ workspaceId, __fresh: true }), concerns)
const useLeaveBetween = createSharedAnswers(
  (workspaceId: string, from: string, to: string) => leaveBetween({ workspaceId, from, to, __fresh: true }),
  concerns,
)

/** All leave that has to do with the person in the open workspace. */
export function useLeaveLists() {
  useLeaveNews()
  return useLists(useActiveWorkspaceId())
}

/** Who of the open workspace is away between two instants. */
export function useAbsences(from: string, to: string) {
  const workspaceId = useActiveWorkspaceId()
  useLeaveNews(workspaceId)
  return useLeaveBetween(workspaceId, from, to)
}
