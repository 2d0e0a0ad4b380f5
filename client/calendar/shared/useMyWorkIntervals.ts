import { myWorkIntervals } from '#client/calendar/shared/data.ts'
import { useWorkAnswer } from '#client/calendar/shared/useWorkAnswer.ts'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'

/** The person's own shifts and leave between two instants, for `scheduleBusinessHours`, once they are known. */
export function useMyWorkIntervals(from: string, to: string) {
  const isAsked = useWorkspaceAccess().canAccessApp('rollcall')
  return useWorkAnswer(isAsked ? `${from} ${to}` : null, () => myWorkIntervals({ from, to }))
}
