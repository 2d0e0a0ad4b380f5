import './Leave.css'
import { useText } from '#client/attendance/leave/copy.ts'
import { LeaveApprovalProgress } from '#client/attendance/leave/LeaveApprovalProgress.tsx'
import { LeaveStatusBadge } from '#client/attendance/leave/LeaveStatusBadge.tsx'
import { openLeaveRequest } from '#client/attendance/leave/openLeaveRequest.ts'
import { useNameList, useOutlookWords } from '#client/attendance/leave/useApprovalWords.ts'
import type { useLeaveDecision } from '#client/attendance/leave/useLeaveDecision.ts'
import { useMinute } from '#client/core/text/clock.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Face } from '#client/ui/people/PersonAvatar.tsx'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'
import type { AskedLeave, ShownLeave } from '#common/attendance/leave/functions.ts'
import { canAmendLeave, canCancelLeave } from '#common/attendance/leave/leaveRules.ts'
import { formatLeaveRange } from '#common/core/text/activity/leave.ts'

interface LeaveRequestRowProps {
  request: AskedLeave
  /** How the person decides here. Without it the row only tells. */
  decision?: ReturnType<typeof useLeaveDecision>
  /** The person's own. */
  isOwn?: boolean
  /** It was opened by a link. */
  isHighlighted?: boolean
  /** Changes it somewhere else than in a dialog of its own. */
  onEdit?: (request: ShownLeave) => void
}

/** A request for leave: when, why, and who has to agree. */
export function LeaveRequestRow(props: LeaveRequestRowProps) {
  const { request, decision, isOwn = false, isHighlighted, onEdit } = props
  const t = useText()
  const { language } = useLanguage()
  const { place } = useDates()
  const list = useNameList()
  const outlook = useOutlookWords()(request.outlook)
  const { user_name, user_email, team_names, revision_history } = request
  const words = [
    [t('Private note'), request.note],
    [t('Private description'), request.description],
    [t('Public reason'), request.public_reason],
  ]
  return (
    <li
      className="leave-row"
      data-own={isOwn || undefined}
      data-highlighted={isHighlighted || undefined}
      ref={isHighlighted ? scrollThere : undefined}
    >
      {!isOwn && (
        <div className="leave-who">
          <Picture email={user_email} name={user_name} />
          <div className="min-w-0">
            <b>
              <bdi>{user_name}</bdi>
            </b>
            {team_names.length > 0 && (
              <small>
                <bdi>{list(team_names)}</bdi>
              </small>
            )}
          </div>
        </div>
      )}
      <div className="leave-when">
        <p>
          <b>{formatLeaveRange(request, language, place)}</b> <LeaveStatusBadge status={request.status} />
        </p>
        {outlook.map(text => (
          <small key={text}>
            <bdi>{text}</bdi>
          </small>
        ))}
        {words.map(
          ([label, text]) =>
            text && (
              <small key={label}>
                {label}: <bdi>{text}</bdi>
              </small>
            ),
        )}
        {revision_history.length > 0 && (
          <details className="leave-history">
            <summary>{t('Change history ({0})', revision_history.length)}</summary>
            <ul>
              {revision_history.map(version => (
                <li key={version.revision}>
                  {formatLeaveRange(version, language, place)} · <LeaveStatusBadge status={version.status} />
                  <LeaveApprovalProgress request={version} />
                </li>
              ))}
            </ul>
          </details>
        )}
      </div>
      <LeaveApprovalProgress request={request} />
      {decision && <LeaveButtons {...{ request, decision, isOwn, onEdit }} />}
    </li>
  )
}

const scrollThere = (row: HTMLElement | null) => row?.scrollIntoView({ block: 'center' })

function Picture({ email, name }: { email: string; name: string }) {
  return <Face name={name} src={usePersonOf()(email).avatar_url} />
}

type LeaveButtonsProps = Pick<LeaveRequestRowProps, 'request' | 'isOwn' | 'onEdit'> &
  Required<Pick<LeaveRequestRowProps, 'decision'>>

/** What the person can do with a request now. */
export function LeaveButtons({ request, decision, isOwn, onEdit }: LeaveButtonsProps) {
  const t = useText()
  const { deciding, decide } = decision
  const isUnderWay = (type: string) => deciding?.id === request.id && deciding.type === type
  const now = new Date(useMinute() * 60_000)
  const edit = onEdit ?? (amended => openLeaveRequest({ amended }))
  if (!isOwn)
    return (
      request.can_approve && (
        <div className="leave-buttons">
          <Button
            variant="ghost"
            disabled={!!deciding}
            busy={isUnderWay('reject')}
            onClick={() => void decide('reject', request)}
          >
            {t('Reject')}
          </Button>
          <Button
            variant="secondary"
            disabled={!!deciding}
            busy={isUnderWay('approve')}
            onClick={() => void decide('approve', request)}
          >
            {t('Approve')}
          </Button>
        </div>
      )
    )
  return (
    <div className="leave-buttons">
      {canAmendLeave(request, now) && (
        <Button variant="ghost" size="sm" disabled={!!deciding} onClick={() => edit(request)}>
          {t('Edit')}
        </Button>
      )}
      {canCancelLeave(request, now) && (
        <Button
          variant="ghost"
          size="sm"
          busy={isUnderWay('cancel')}
          disabled={!!deciding}
          onClick={() => void decide('cancel', request)}
        >
          {t('Cancel leave')}
        </Button>
      )}
    </div>
  )
}
