import { useEffect } from 'react'
import { emitEntityChange } from '#client/core/data/changes.ts'
import { followChannel } from '#client/core/live/followChannel.ts'
import { LEAVE_NEWS } from '#common/attendance/leave/news.ts'

let count = 0
let stop = () => {}
const announce = () => emitEntityChange('LeaveRequest', 'updated', null)

/** Others’ requests are no records of the person: the server says when one has changed that they have to do with. */
export const useLeaveNews = () =>
  useEffect(() => {
    if (!count++)
      stop = followChannel(LEAVE_NEWS, {
        enter: 'leave:watch',
        event: 'leave:changed',
        onEvent: announce,
        onEnter: announce,
      })
    return () => {
      if (!--count) stop()
    }
  }, [])
