import { useText } from '#client/attendance/leave/copy.ts'
import { LeaveRequestRow } from '#client/attendance/leave/LeaveRequestRow.tsx'
import { UnreadLeave } from '#client/attendance/leave/UnreadLeave.tsx'
import { useLeaveDecision } from '#client/attendance/leave/useLeaveDecision.ts'
import { useLeaveRequest } from '#client/attendance/leave/useLeaveRequest.ts'

/** A request that somebody has followed a link to, and that no list holds any more. */
export function LinkedLeave({ id }: { id: string }) {
  const t = useText()
  const { request, error, reload } = useLeaveRequest(id)
  const decision = useLeaveDecision(reload)
  if (!request && !error) return null
  return (
    <section>
      <div className="leave-title">
        <h2>{t('The request that you have opened')}</h2>
      </div>
      {request ? (
        <ul>
          <LeaveRequestRow isHighlighted {...{ request, decision }} />
        </ul>
      ) : (
        <UnreadLeave {...{ error, reload }} />
      )}
    </section>
  )
}
