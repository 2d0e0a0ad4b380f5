import { useEffect } from 'react'
import { emitEntityChange } from '#client/core/data/changes.ts'
import { followChannel } from '#client/core/live/followChannel.ts'
import { LEAVE_NEWS } from '#common/attendance/leave/news.ts'

const announce = () => emitEntityChange('LeaveRequest', 'updated', null)

/** How many screens want to know, by workspace, and how they stop. */
const followed = new Map<string, { count: number; stop: () => void }>()

function follow(workspaceId: string) {
  const known = followed.get(workspaceId) ?? {
    count: 0,
    stop: followChannel(LEAVE_NEWS, {
      ...(workspaceId ? { enter: 'leave:watch-colleagues', about: { workspaceId } } : { enter: 'leave:watch' }),
      event: 'leave:changed',
      onEvent: announce,
      onEnter: announce,
    }),
  }
  known.count++
  followed.set(workspaceId, known)
  return () => {
    if (--known.count) return
    known.stop()
    followed.delete(workspaceId)
  }
}

/**
 * Others’ requests are no records of the person: the server says when one has changed that they have to do with, or that of anybody
 * in a workspace.
 */
export const useLeaveNews = (workspaceId: string | null = '') =>
  useEffect(() => (workspaceId === null ? undefined : follow(workspaceId)), [workspaceId])
