import './Leave.css'
import { useSearchParams } from 'react-router'
import { useText } from '#client/attendance/leave/copy.ts'
import { LeaveRequestRow } from '#client/attendance/leave/LeaveRequestRow.tsx'
import { LinkedLeave } from '#client/attendance/leave/LinkedLeave.tsx'
import { openLeaveRequest } from '#client/attendance/leave/openLeaveRequest.ts'
import { OwnLeave } from '#client/attendance/leave/OwnLeave.tsx'
import { useLeaveDecision } from '#client/attendance/leave/useLeaveDecision.ts'
import { useLeaveLists } from '#client/attendance/leave/useLeaveLists.ts'
import { WhoIsAway } from '#client/attendance/leave/WhoIsAway.tsx'
import { AttendanceActions } from '#client/attendance/shared/AttendanceActions.tsx'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'

/** Requests that wait for the person, who is away, and the person's own leave. */
export default function LeaveTab() {
  const t = useText()
  const [search] = useSearchParams()
  const linked = search.get('leave_request')
  const { answer, error, reload } = useLeaveLists()
  const decision = useLeaveDecision(reload)
  const { mine = [], approvals = [], managed = [] } = answer ?? {}
  const isListed = [...mine, ...approvals, ...managed].some(({ id }) => id === linked)
  const waiting = mine.filter(({ id, status }) => status === 'PENDING' && !approvals.some(each => each.id === id))
  const decided = managed.filter(({ id }) => !approvals.some(waiting => waiting.id === id))

  return (
    <div className="leave-page">
      <AttendanceActions>
        <Button variant="outline" onClick={() => openLeaveRequest()}>
          <RiridaPlus size={16} />
          {t('Request leave')}
        </Button>
      </AttendanceActions>
      {!answer && <UnreadRecords error={error ? (error as Error) : null} reload={reload} />}
      {answer && linked && !isListed && <LinkedLeave key={linked} id={linked} />}
      {approvals.length > 0 && (
        <section>
          <div className="leave-title">
            <h2>{t('Waiting for you')}</h2>
          </div>
          <ul>
            {approvals.map(request => (
              <LeaveRequestRow key={request.id} isHighlighted={request.id === linked} {...{ request, decision }} />
            ))}
          </ul>
        </section>
      )}
      {answer && <WhoIsAway asked={[...approvals, ...waiting]} />}
      {answer && <OwnLeave highlighted={linked} />}
      {decided.length > 0 && (
        <section>
          <div className="leave-title">
            <h2>{t('Leave of your teams')}</h2>
          </div>
          <ul>
            {decided.map(request => (
              <LeaveRequestRow key={request.id} isHighlighted={request.id === linked} {...{ request, decision }} />
            ))}
          </ul>
        </section>
      )}
    </div>
  )
}
