import { useState } from 'react'
import { AlikeCustomers } from '#client/crm/customers/shared/AlikeCustomers.tsx'
import { candidatesIn } from '#client/crm/customers/shared/candidatesIn.ts'
import { useText } from '#client/crm/quality/copy.ts'
import { decideEnrichment } from '#client/crm/quality/data.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { DraftDialog } from '#client/ui/requests/DraftDialog.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { DuplicateCandidate } from '#common/crm/customers/functions.ts'
import type { EnrichmentAction } from '#common/crm/quality/functions.ts'

/** A reason for duplicates is shorter than the evidence for the whole decision. */
const LONGEST_REASON = 500

interface EnrichmentDecisionProps {
  enrichment: RecordOf<'CrmEnrichment'>
  action: EnrichmentAction
  onClose: () => void
}

/** Says why a proposal is applied, rejected or taken back. */
export default function EnrichmentDecision({ enrichment, action, onClose }: EnrichmentDecisionProps) {
  const t = useText()
  const { id: enrichment_id, record_revision: revision } = enrichment
  const draft = useCrmDraft('ENRICHMENT_DECISION', { evidence: '' }, enrichment_id)
  const [candidates, setCandidates] = useState<DuplicateCandidate[]>([])
  const evidence = draft.fields.evidence.trim()
  const label = { ACCEPT: t('Accept and apply'), REJECT: t('Reject proposal'), UNDO: t('Undo safely') }[action]

  async function save() {
    const duplicate_review = candidates.length
      ? { customer_ids: candidates.map(({ id }) => id), reason: evidence.slice(0, LONGEST_REASON) }
      : undefined
    try {
      await draft.request.send(decideEnrichment, { enrichment_id, revision, action, evidence, duplicate_review })
      return true
    } catch (error) {
      const found = candidatesIn(error)
      if (!found) throw error
      setCandidates(found)
      return false // there is more to say
    }
  }
  return (
    <DraftDialog title={label} saveLabel={label} canSave={!!evidence} draft={draft} save={save} onClose={onClose}>
      {candidates.length > 0 && (
        <AlikeCustomers customers={candidates}>
          {t('A contact is shared. Review every candidate and explain why this remains a separate customer.')}
        </AlikeCustomers>
      )}
      <FormField label={t('Decision evidence')}>
        <Textarea
          dir="auto"
          rows={3}
          maxLength={4000}
          value={draft.fields.evidence}
          onChange={event => draft.update('evidence', event.target.value)}
        />
      </FormField>
    </DraftDialog>
  )
}
