import type { CSSProperties } from 'react'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useText } from '#client/forms/workflow/copy.ts'
import { usePeopleNames } from '#client/forms/workflow/usePeopleNames.ts'
import { useReferralPurposes } from '#client/forms/workflow/useReferralPurposes.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Face } from '#client/ui/people/PersonAvatar.tsx'
import { normalizeEmail } from '#common/access/principals.ts'
import { groupBy } from '#common/core/groupBy.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { FormResponseAccess } from '#common/forms/workflow/functions.ts'

type Referral = RecordOf<'FormAssignment'>

interface ReferralChainProps {
  referrals: Referral[]
  access: FormResponseAccess
  isLocked: boolean
  onAct: (mode: 'refer' | 'result' | 'cancel', referral: Referral) => void
}

/** Each referral below the one from which it was forwarded. */
function inOrder(referrals: Referral[]) {
  const ids = new Set(referrals.map(({ id }) => id))
  const below = groupBy(referrals, ({ parent_assignment_id: id }) => (id && ids.has(id) ? id : ''))
  const from = (parent: string): Referral[] => (below.get(parent) ?? []).flatMap(each => [each, ...from(each.id)])
  return from('')
}

/** To whom a response went, what was asked of them, and what came of it. */
export function ReferralChain({ referrals, access, isLocked, onAct }: ReferralChainProps) {
  const t = useText()
  const { user } = useAuth()
  const { formatDate } = useDates()
  const nameOf = usePeopleNames()
  const purposes = new Map(useReferralPurposes())
  const says = { PENDING: t('Pending'), COMPLETED: t('Completed'), CANCELLED: t('Cancelled') }
  return (
    <ol>
      {inOrder(referrals).map(referral => {
        const {
          id,
          status,
          assignee_email,
          assignee_name,
          assigned_by_email,
          parent_assignment_id,
          depth = 1,
        } = referral
        const { due_at, purpose, instruction, delegated_for, escalated_at, result_note, can_forward, completed_at } =
          referral
        const parent = referrals.find(each => each.id === parent_assignment_id)
        const name = nameOf(assignee_email, assignee_name)
        const isOwn = assignee_email === normalizeEmail(user?.email)
        const isOpen = status === 'PENDING' && access.can_route && !isLocked
        return (
          <li key={id} className="form-step" style={{ '--form-depth': Math.min(depth - 1, 4) } as CSSProperties}>
            <Face name={name} size={22} />
            <b>
              <bdi>{name}</bdi>
            </b>
            <small>{status === 'PENDING' && due_at ? t('Due {0}', formatDate(due_at)) : says[status]}</small>
            {parent_assignment_id && (
              <small>{t('Forwarded from {0}', nameOf(parent?.assignee_email ?? assigned_by_email))}</small>
            )}
            <small>
              {purpose && purposes.get(purpose)} · {t('From {0}', nameOf(assigned_by_email))}
            </small>
            {delegated_for && <small>{t('Substitute for {0}', nameOf(delegated_for))}</small>}
            {escalated_at && <small className="is-late">{t('Overdue · escalated')}</small>}
            {instruction && (
              <p dir="auto" className="form-paper">
                {instruction}
              </p>
            )}
            {result_note && (
              <p dir="auto" className="form-paper">
                <small>
                  {t('Result')} · {formatDate(completed_at, { dateStyle: 'medium', timeStyle: 'short' })}
                </small>
                <br />
                {result_note}
              </p>
            )}
            {isOpen && (isOwn || access.can_manage) && (
              <div className="mt-sm flex flex-wrap gap-sm">
                {isOwn && (
                  <Button size="sm" onClick={() => onAct('result', referral)}>
                    {t('Record result')}
                  </Button>
                )}
                {isOwn && can_forward && (
                  <Button size="sm" variant="secondary" onClick={() => onAct('refer', referral)}>
                    {t('Forward referral')}
                  </Button>
                )}
                {access.can_manage && (
                  <Button size="sm" variant="ghost" onClick={() => onAct('cancel', referral)}>
                    {t('Cancel referral')}
                  </Button>
                )}
              </div>
            )}
          </li>
        )
      })}
    </ol>
  )
}
