import { useState } from 'react'
import { useFieldAccess } from '#client/crm/foundation/shared/useClosedFields.ts'
import { useText } from '#client/crm/quality/copy.ts'
import { findMatches, proposeEnrichment } from '#client/crm/quality/data.ts'
import { ClosedNotice } from '#client/crm/records/shared/ClosedNotice.tsx'
import { useEditedRecord } from '#client/crm/records/shared/useEditedRecord.ts'
import { WaitingEditor } from '#client/crm/records/shared/WaitingEditor.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { DraftDialog } from '#client/ui/requests/DraftDialog.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import type { RecordOf } from '#common/core/records.ts'
import { firstOf } from '#common/crm/quality/enrichedFields.ts'
import type { PossibleMatches } from '#common/crm/quality/functions.ts'

interface ProposalProps {
  customer_id: string
  onClose: () => void
}

/** Proposes another name, phone number or email address for a customer. */
export default function EnrichmentProposalForm({ customer_id, onClose }: ProposalProps) {
  const { record, isGone, ...from } = useEditedRecord('CrmCustomer', customer_id)
  if (!record) return <WaitingEditor from={from} onClose={onClose} />
  return <ProposalForm customer={record} isGone={isGone} onClose={onClose} />
}

interface ProposalFormProps {
  customer: RecordOf<'CrmCustomer'>
  isGone: boolean
  onClose: () => void
}

function ProposalForm({ customer, isGone, onClose }: ProposalFormProps) {
  const t = useText()
  const { isHidden } = useFieldAccess()
  const { id: customer_id } = customer
  const saved = {
    name: customer.name,
    phone: firstOf(customer, 'PHONE')?.normalized_value ?? '',
    email: firstOf(customer, 'EMAIL')?.value ?? '',
    source_evidence: '',
  }
  const draft = useCrmDraft('ENRICHMENT_PROPOSAL', saved, customer_id)
  const { fields, changes, request } = draft
  const [matches, setMatches] = useState<PossibleMatches>()
  const { name, phone, email, source_evidence } = fields
  function change(typed: Partial<typeof saved>) {
    draft.replace(typed)
    if (typed.source_evidence === undefined) setMatches(undefined)
  }
  async function review() {
    setMatches(await findMatches({ customer_id, name, destination: phone || email, __fresh: true }))
    return false // the form stays open
  }
  const { source_evidence: _, ...corrected } = changes
  return (
    <DraftDialog
      title={t('Propose from an authorized source')}
      saveLabel={t('Submit for review')}
      canSave={!!name.trim() && !!source_evidence.trim() && Object.keys(corrected).length > 0}
      draft={draft}
      save={() => request.send(proposeEnrichment, { customer_id, ...fields }, customer.name)}
      otherAction={{ label: t('Review possible matches'), does: review }}
      onClose={onClose}
      className="md:w-[520px]"
    >
      <ClosedNotice record={customer} isGone={isGone} />
      <FormField label={t('Name')}>
        <Input dir="auto" maxLength={200} value={name} onChange={event => change({ name: event.target.value })} />
      </FormField>
      {!isHidden('contact_points') && (
        <>
          <FormField label={t('International phone')}>
            <Input
              type="tel"
              dir="ltr"
              maxLength={200}
              value={phone}
              onChange={event => change({ phone: event.target.value })}
            />
          </FormField>
          <FormField label={t('Email')}>
            <Input
              type="email"
              dir="ltr"
              maxLength={200}
              value={email}
              onChange={event => change({ email: event.target.value })}
            />
          </FormField>
        </>
      )}
      <FormField label={t('Source, authorization and reason for change')}>
        <Textarea
          dir="auto"
          rows={3}
          maxLength={4000}
          value={source_evidence}
          onChange={event => change({ source_evidence: event.target.value })}
        />
      </FormField>
      {matches && (
        <Notice tone="info">
          {matches.items.length ? t('These candidates are never merged automatically.') : t('Nobody else fits.')}
          <ul>
            {matches.items.map(({ id, name }) => (
              <li key={id}>
                <bdi>{name}</bdi>
              </li>
            ))}
          </ul>
          {matches.moreCandidates && t('More candidates exist; narrow the search.')}
        </Notice>
      )}
    </DraftDialog>
  )
}
