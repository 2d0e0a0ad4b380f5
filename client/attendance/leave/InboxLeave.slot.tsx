import './Leave.css'
import { InboxLeaveDetails } from '#client/attendance/leave/InboxLeaveDetails.tsx'
import { LeaveButtons } from '#client/attendance/leave/LeaveRequestRow.tsx'
import { UnreadLeave } from '#client/attendance/leave/UnreadLeave.tsx'
import { useLeaveDecision } from '#client/attendance/leave/useLeaveDecision.ts'
import { useLeaveRequest } from '#client/attendance/leave/useLeaveRequest.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import type { Slots } from '#client/ui/frame/Slot.tsx'
import { ContentSkeleton } from '#client/ui/loaders/ContentSkeleton.tsx'

/** A request for leave, with its answer, where somebody reads that it is there. */
export default function InboxLeave({ item, words }: Slots['InboxLeave']) {
  const id = item.metadata?.leave_request
  return (
    <>
      {words}
      {typeof id === 'string' && <Request key={id} id={id} />}
    </>
  )
}

function Request({ id }: { id: string }) {
  const email = useAuth().user?.email
  const { request, error, reload } = useLeaveRequest(id)
  const decision = useLeaveDecision(reload)
  if (!request) return error ? <UnreadLeave className="mx-lg" {...{ error, reload }} /> : <ContentSkeleton />
  return (
    <div className="leave-inbox">
      <LeaveButtons request={request} decision={decision} isOwn={request.user_email === email} />
      <InboxLeaveDetails request={request} />
    </div>
  )
}
