import './FocusChatNotice.css'
import { useText } from '#client/chat/availability/copy.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { RiridaPlane } from '#client/ui/icons/RiridaPlane.ts'
import type { Absence } from '#common/attendance/leave/functions.ts'
import type { Conversation } from '#common/chat/functions.ts'
import { userDisplayName } from '#common/core/text/displayName.ts'

interface LeaveNoticeProps {
  person: NonNullable<Conversation['otherParticipant']>
  leave: Absence
}

/** Says before somebody writes that the other person is on leave, and when they are back. */
export default function LeaveNotice({ person, leave }: LeaveNoticeProps) {
  const t = useText()
  const { formatDate } = useDates()
  const { leave_type, end_date, time_zone: timeZone, public_reason } = leave
  const back = formatDate(end_date, {
    month: 'short',
    day: 'numeric',
    ...(leave_type === 'DAILY' ? { timeZone } : { hour: 'numeric', minute: '2-digit' }),
  })
  return (
    <output className="focus-notice" data-kind="leave">
      <RiridaPlane size={16} aria-hidden />
      <p>
        {t('{0} is on leave.', userDisplayName(person, person.email))}{' '}
        <span className="text-muted">
          {t('Returns {0}', back)}
          {public_reason && (
            <>
              {' · '}
              <bdi>{t('Public reason: {0}', public_reason)}</bdi>
            </>
          )}
        </span>
      </p>
    </output>
  )
}
