import { useState, useSyncExternalStore } from 'react'
import { leaveRequest } from '#client/attendance/shared/leaveApi.ts'
import { useLeaveNews } from '#client/attendance/shared/useLeaveNews.ts'
import { createLiveAnswer } from '#client/core/data/createLiveAnswer.ts'

/** One request, as long as a screen shows it. `id` stays the one that it has begun with. */
export function useLeaveRequest(id: string) {
  useLeaveNews()
  const [live] = useState(() =>
    createLiveAnswer(
      () => leaveRequest({ id, __fresh: true }),
      ({ entity }) => entity === 'LeaveRequest',
    ),
  )
  const { answer, error } = useSyncExternalStore(live.subscribe, live.getSnapshot)
  return { request: answer?.request, error, reload: live.reload }
}
