import { entities } from '#client/core/data/entities.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useText } from '#client/documents/docs/copy.ts'
import { DocDecision } from '#client/documents/docs/DocDecision.tsx'
import { openDocVersions } from '#client/documents/docs/openDocVersions.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'
import type { RecordOf } from '#common/core/records.ts'

const words = { pending: 'Not yet', approved: 'Approved', rejected: 'Rejected' } as const

interface DocApprovalRowProps {
  approval: RecordOf<'DocApproval'>
  /** The revision that the document has now. */
  current: number
  /** The text that they were asked about stands beside it. */
  hasText?: boolean
  /** Earlier texts are for whoever may edit the document. */
  mayEdit?: boolean
}

/** Who was asked, and what they have said. Whoever is asked decides here too. */
export function DocApprovalRow({ approval, current, hasText = false, mayEdit = false }: DocApprovalRowProps) {
  const t = useText()
  const { user } = useAuth()
  const { formatDate } = useDates()
  const personOf = usePersonOf(approval.workspace_id)
  const { doc_id, reviewer_email, reviewer_name, revision, status, decided_at } = approval
  const profile = personOf(reviewer_email, reviewer_name)
  const isOlder = revision !== current
  async function openText() {
    const [asked] = await entities.DocRevision.filter({ doc_id, revision })
    openDocVersions({ id: doc_id, version: asked?.id })
  }
  const isAsked = status === 'pending' && reviewer_email === user?.email
  return (
    <li>
      <PersonAvatar profile={profile} size={20} />
      <span className="doc-approver">
        <bdi>{profile.name}</bdi>
        {isOlder &&
          (mayEdit ? (
            <Button variant="link" size="sm" onClick={() => void openText()}>
              {t('An earlier text')}
            </Button>
          ) : (
            <small>{t('An earlier text')}</small>
          ))}
      </span>
      {isAsked ? (
        <DocDecision approval={approval} isOlder={isOlder && !hasText} />
      ) : (
        <span data-status={status} data-tooltip={decided_at ? formatDate(decided_at) : undefined}>
          {t(words[status])}
        </span>
      )}
    </li>
  )
}
