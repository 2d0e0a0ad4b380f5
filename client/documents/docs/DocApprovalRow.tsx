import { useAuth } from '#client/core/session/useAuth.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useText } from '#client/documents/docs/copy.ts'
import { DocDecision } from '#client/documents/docs/DocDecision.tsx'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'
import type { RecordOf } from '#common/core/records.ts'

const words = { pending: 'Not yet', approved: 'Approved', rejected: 'Rejected' } as const

interface DocApprovalRowProps {
  approval: RecordOf<'DocApproval'>
  /** The revision that the document has now. */
  current: number
}

/** Who was asked, and what they have said. Whoever is asked decides here too. */
export function DocApprovalRow({ approval, current }: DocApprovalRowProps) {
  const t = useText()
  const { user } = useAuth()
  const { formatDate } = useDates()
  const personOf = usePersonOf(approval.workspace_id)
  const { reviewer_email, reviewer_name, revision, status, decided_at } = approval
  const profile = personOf(reviewer_email, reviewer_name)
  const isAsked = status === 'pending' && reviewer_email === user?.email
  return (
    <li>
      <PersonAvatar profile={profile} size={20} />
      <span className="doc-approver">
        <bdi>{profile.name}</bdi>
        {revision !== current && <small>{t('An earlier text')}</small>}
      </span>
      {isAsked ? (
        <DocDecision approval={approval} />
      ) : (
        <span data-status={status} data-tooltip={decided_at ? formatDate(decided_at) : undefined}>
          {t(words[status])}
        </span>
      )}
    </li>
  )
}
