import './Leave.css'
import { useText } from '#client/attendance/leave/copy.ts'
import { formatLeaveRemaining } from '#client/attendance/leave/formatLeaveRemaining.ts'
import { LeaveRequestRow } from '#client/attendance/leave/LeaveRequestRow.tsx'
import { useLeaveDecision } from '#client/attendance/leave/useLeaveDecision.ts'
import { useLeaveLists } from '#client/attendance/leave/useLeaveLists.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import type { ShownLeave } from '#common/attendance/leave/functions.ts'

interface OwnLeaveProps {
  className?: string
  highlighted?: string | null
  onEdit?: (request: ShownLeave) => void
}

/** What the person has asked for, and how much leave they have left this year. */
export function OwnLeave({ className, highlighted, onEdit }: OwnLeaveProps) {
  const t = useText()
  const { language } = useLanguage()
  const { answer, error, reload } = useLeaveLists()
  const decision = useLeaveDecision(reload)
  const balance = answer?.balance
  return (
    <section className={className}>
      <div className="leave-title">
        <h2>{t('Your leave')}</h2>
        {balance && (
          <p>
            {t(
              '{0} of {1} left this year',
              formatLeaveRemaining(balance, language),
              formatLeaveRemaining({ remaining_minutes: balance.allowance_minutes }, language),
            )}
          </p>
        )}
      </div>
      {!answer && <UnreadRecords error={error ? (error as Error) : null} reload={reload} />}
      {answer?.mine.length === 0 && <p className="leave-none">{t('You have not asked for any leave yet.')}</p>}
      <ul>
        {answer?.mine.map(request => (
          <LeaveRequestRow
            key={request.id}
            isOwn
            isHighlighted={request.id === highlighted}
            {...{ request, decision, onEdit }}
          />
        ))}
      </ul>
    </section>
  )
}
