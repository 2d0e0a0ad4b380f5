import { leaveRequest } from '#client/attendance/shared/leaveApi.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useLeaveNews } from '#client/core/live/useLeaveNews.ts'

/** One request, as long as a screen shows it. `id` stays the one that it has begun with. */
export function useLeaveRequest(id: string) {
  useLeaveNews()
  const { answer, error, reload } = useAnswer(
    () => leaveRequest({ id, __fresh: true }),
    ({ entity }) => entity === 'LeaveRequest',
  )
  return { request: answer?.request, error, reload }
}
