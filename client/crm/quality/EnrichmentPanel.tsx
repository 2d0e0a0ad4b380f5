import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import type { CustomerSectionProps } from '#client/crm/customers/shared/CustomerSection.ts'
import { useText } from '#client/crm/quality/copy.ts'
import { openDecision, openProposal } from '#client/crm/quality/data.ts'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { RiridaBadge } from '#client/ui/kit/RiridaBadge.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { enrichedFieldsOf } from '#common/crm/quality/enrichedFields.ts'
import type { EnrichedFields } from '#common/crm/quality/records.ts'

const SHOWN = 10
const tones = { PENDING: 'warning', APPLIED: 'success', REJECTED: 'neutral', UNDONE: 'neutral' } as const

/** What people have proposed to correct in a customer. Whoever edits the customer decides. */
export default function EnrichmentPanel({ customer, profiles }: CustomerSectionProps) {
  const t = useText()
  const { user } = useAuth()
  const { isAdminLike } = useWorkspaceAccess()
  const { records, hasMore, isLoading, error, loadMore, reload } = useRecords('CrmEnrichment', {
    query: { customer_id: profiles.map(({ id }) => id) },
    sort: '-created_date',
    limit: SHOWN,
  })
  return (
    <RecordBlock
      title={t('Matching and reviewed changes')}
      count={records.length}
      isWaiting={!records.length && isLoading}
      actions={
        !customer.archived_at && (
          <Button size="sm" variant="ghost" onClick={() => openProposal({ customer_id: customer.id })}>
            {t('Propose a correction')}
          </Button>
        )
      }
    >
      <ErrorNotice error={records.length ? undefined : error} onRetry={reload} />
      {records.length > 0 && (
        <ul>
          {records.map(enrichment => {
            const profile = profiles.find(({ id }) => id === enrichment.customer_id)
            if (!profile) return null
            const canEdit = (isAdminLike || profile.owner_email === user?.email) && !profile.archived_at
            return <Enrichment key={enrichment.id} enrichment={enrichment} customer={profile} canEdit={canEdit} />
          })}
        </ul>
      )}
      {hasMore && (
        <Button size="sm" variant="ghost" busy={isLoading} onClick={loadMore}>
          {t('Load more')}
        </Button>
      )}
    </RecordBlock>
  )
}

interface EnrichmentProps extends Pick<CustomerSectionProps, 'customer' | 'canEdit'> {
  enrichment: RecordOf<'CrmEnrichment'>
}

function Enrichment({ enrichment, customer, canEdit }: EnrichmentProps) {
  const t = useText()
  const { state, source_evidence, proposed, decision_evidence } = enrichment
  const states = {
    PENDING: t('Waits for a decision'),
    APPLIED: t('Applied'),
    REJECTED: t('Rejected'),
    UNDONE: t('Undone'),
  }
  // Until somebody decides, it is about what stands there now.
  const before = state === 'PENDING' ? enrichedFieldsOf(customer) : enrichment.before
  const kinds = proposed?.contact_points.map(({ kind }) => kind)
  const replaced = before && {
    name: proposed?.name && before.name,
    contact_points: before.contact_points.filter(({ kind }) => kinds?.includes(kind)),
  }
  return (
    <li className="py-sm">
      <div className="flex flex-wrap items-center gap-sm">
        <RiridaBadge tone={tones[state]}>{states[state]}</RiridaBadge>
        {canEdit && proposed && (
          <span className="ms-auto flex flex-wrap gap-xs">
            {state === 'PENDING' && (
              <>
                <Button size="sm" variant="ghost" onClick={() => openDecision({ enrichment, action: 'REJECT' })}>
                  {t('Reject proposal')}
                </Button>
                <Button size="sm" variant="outline" onClick={() => openDecision({ enrichment, action: 'ACCEPT' })}>
                  {t('Accept and apply')}
                </Button>
              </>
            )}
            {state === 'APPLIED' && (
              <Button size="sm" variant="ghost" onClick={() => openDecision({ enrichment, action: 'UNDO' })}>
                {t('Undo safely')}
              </Button>
            )}
          </span>
        )}
      </div>
      {proposed ? (
        <div className="grid grid-cols-2 gap-md">
          <Fields title={t('Before')} fields={replaced} />
          <Fields title={t('Proposed')} fields={proposed} />
        </div>
      ) : (
        <p className="text-muted">
          {t('Your role does not see how customers are reached, and so no corrections. A colleague who does decides.')}
        </p>
      )}
      {[source_evidence, decision_evidence].map(
        (text, at) =>
          text && (
            <p key={at} dir="auto" className="whitespace-pre-line text-muted">
              {text}
            </p>
          ),
      )}
    </li>
  )
}

function Fields({ title, fields }: { title: string; fields: EnrichedFields }) {
  return (
    <div className="min-w-0">
      <span className="text-muted">{title}</span>
      {fields.name && <bdi className="block truncate">{fields.name}</bdi>}
      {fields.contact_points.map(({ kind, value }) => (
        <bdi key={kind} dir="ltr" className="block truncate ltr:text-left rtl:text-right">
          {value}
        </bdi>
      ))}
    </div>
  )
}
