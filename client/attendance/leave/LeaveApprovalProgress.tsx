import { useText } from '#client/attendance/leave/copy.ts'
import { useApprovalWords, useNameList } from '#client/attendance/leave/useApprovalWords.ts'
import { RiridaClock } from '#client/ui/icons/RiridaClock.ts'
import { AlertGlyph, CheckCircleGlyph } from '#client/ui/kit/glyphs.tsx'
import type { ShownLeave } from '#common/attendance/leave/functions.ts'

const icons = { APPROVED: CheckCircleGlyph, REJECTED: AlertGlyph, PENDING: RiridaClock }

type Progress = Pick<ShownLeave, 'status' | 'approval_groups'> & Partial<Pick<ShownLeave, 'waiting_approval_kinds'>>

/** Who has agreed with a request, and who still has to. Of one that is decided, only who has decided. */
export function LeaveApprovalProgress({ request }: { request: Progress }) {
  const t = useText()
  const say = useApprovalWords()
  const list = useNameList()
  const { status, approval_groups, waiting_approval_kinds = [] } = request
  if (status === 'CANCELLED') return null
  const isPending = status === 'PENDING'
  const steps = isPending ? approval_groups : approval_groups.filter(step => step.status !== 'PENDING')

  // Of what somebody decides elsewhere, the reader knows no more than this.
  const words = { TEAM_LEADER: t('team lead'), HR: t('HR'), ADMIN: t('workspace admin'), OWNER: t('workspace owner') }
  const shown = steps.flatMap(step => (step.status === 'PENDING' ? step.approval_kind : []))
  const awaited = isPending ? waiting_approval_kinds.filter(kind => !shown.includes(kind)) : []
  if (!steps.length && !awaited.length) return null
  return (
    <ol className="leave-steps">
      {steps.map((step, at) => {
        const Icon = icons[step.status]
        const { workspace_name, team_name } = step
        return (
          // oxlint-disable-next-line react/no-array-index-key -- they never move
          <li key={at} className="leave-step" data-status={step.is_actionable ? step.status : 'NEXT'}>
            <Icon aria-hidden />
            <span title={[workspace_name, team_name].filter(Boolean).join(' / ')}>
              <b>
                <bdi>{team_name ?? workspace_name}</bdi>
              </b>{' '}
              {say(step)}
            </span>
          </li>
        )
      })}
      {awaited.length > 0 && (
        <li className="leave-step">
          <RiridaClock aria-hidden />
          {t('Awaiting {0} approval', list(awaited.map(kind => words[kind])))}
        </li>
      )}
    </ol>
  )
}
