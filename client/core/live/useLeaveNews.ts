import { useEffect } from 'react'
import { emitEntityChange } from '#client/core/data/changes.ts'
import { followChannel } from '#client/core/live/followChannel.ts'
import { shareFollowing } from '#client/core/live/shareFollowing.ts'
import { LEAVE_NEWS } from '#common/attendance/leave/news.ts'

const announce = () => emitEntityChange('LeaveRequest', 'updated', null)

const follow = shareFollowing((workspaceId: string) =>
  followChannel(LEAVE_NEWS, {
    ...(workspaceId ? { enter: 'leave:watch-colleagues', about: { workspaceId } } : { enter: 'leave:watch' }),
    event: 'leave:changed',
    onEvent: announce,
    onEnter: announce,
  }),
)

/**
 * Others’ requests are no records of the person: the server says when one has changed that they have to do with, or that of anybody
 * in a workspace.
 */
export const useLeaveNews = (workspaceId: string | null = '') =>
  useEffect(() => (workspaceId === null ? undefined : follow(workspaceId)), [workspaceId])
