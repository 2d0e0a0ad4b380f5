/*
 * Records which customer referred a lead, together with the evidence for it. Choosing a lead
 * drives the rest: it starts the lookup of a referral already noted, whose values fill the form
 * until something is typed over them. Saving stays shut until lead, customer and evidence are
 * filled, the lookup has ended without an error and the review box is ticked.
 */
import { useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/crm/market/copy.ts'
import { noteReferral } from '#client/crm/market/loyalty/data.ts'
import { useReviewTick } from '#client/crm/market/useReviewTick.tsx'
import { CrmRecordPicker } from '#client/crm/records/shared/CrmRecordPicker.tsx'
import { CustomerField } from '#client/crm/records/shared/fields/CustomerField.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'

/** Notes which customer has brought a lead, or corrects that. */
export default function ReferralDialog({ onClose }: { onClose: () => void }) {
  const t = useText()
  const request = useRequest('REFERRAL')
  const [lead_id, setLead] = useState('')
  const [typed, setTyped] = useState<{ customer_id?: string; evidence?: string }>({})
  // Without a lead there is nothing to look up, so null stands in for the search. One record is
  // enough, as only the first is read.
  const { records, isLoading, error } = useRecords('CrmReferral', lead_id ? { query: { lead_id }, limit: 1 } : null)
  // Undefined while nothing is noted for the lead. The save then carries no revision; otherwise it
  // carries that of the record shown here.
  const known = records[0]
  // Only undefined falls back to the noted value, so a field emptied by hand stays empty. With
  // 'Met at the fair' on record, `typed` = {} shows that text, while { evidence: '' } shows
  // nothing and makes `isWhole` false.
  const { customer_id = known?.customer_id ?? '', evidence = known?.evidence ?? '' } = typed
  const isWhole = !!lead_id && !!customer_id && !!evidence.trim()
  const [isReviewed, tick] = useReviewTick(lead_id, customer_id, evidence)
  return (
    <FormDialog
      title={t('Record a reviewed referral')}
      saveLabel={t('Save')}
      canSave={isReviewed && isWhole && !isLoading && !error}
      save={() =>
        request.send(noteReferral, { lead_id, customer_id, evidence, revision: known?.record_revision }, evidence)
      }
      request={request}
      onClose={onClose}
      className="md:w-[520px]"
    >
      <CrmRecordPicker
        kinds={['LEAD']}
        value={lead_id}
        onChange={id => {
          setLead(id)
          // What was typed belonged to the lead before. Kept, it would hide what is noted for the
          // new one, since `typed` wins over `known`.
          setTyped({})
        }}
        recordLabel={t('Original prospect lead')}
        placeholder={t('Choose lead')}
      />
      {known && <Notice>{t('A colleague has noted who referred this lead. What you save replaces that.')}</Notice>}
      <CustomerField
        label={t('Original referring customer')}
        value={customer_id}
        onChange={id => setTyped({ ...typed, customer_id: id })}
      />
      <FormField label={t('Referral evidence')}>
        <Textarea
          dir="auto"
          rows={3}
          maxLength={2000}
          value={evidence}
          onChange={event => setTyped({ ...typed, evidence: event.target.value })}
        />
      </FormField>
      {tick}
    </FormDialog>
  )
}
