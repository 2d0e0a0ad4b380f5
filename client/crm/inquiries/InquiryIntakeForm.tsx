import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useFieldAccess } from '#client/crm/foundation/shared/useClosedFields.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/inquiries/copy.ts'
import { inquiries } from '#client/crm/inquiries/data.ts'
import { InquiryText } from '#client/crm/inquiries/InquiryText.tsx'
import { CustomerField } from '#client/crm/records/shared/fields/CustomerField.tsx'
import { MissingSetup } from '#client/crm/records/shared/MissingSetup.tsx'
import { useQueues } from '#client/crm/records/shared/useQueues.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { DraftDialog } from '#client/ui/requests/DraftDialog.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import { useReview } from '#client/ui/requests/useReview.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { PlatformInquiry } from '#common/crm/inquiries/functions.ts'
import { recordKindLabel } from '#common/crm/records/recordLabels.ts'

const KINDS = ['TICKET', 'LEAD'] as const
type IntakeKind = (typeof KINDS)[number]

interface InquiryIntakeFormProps {
  inquiry: PlatformInquiry
  onMade: (record: RecordOf<'CrmRecord'>) => void
  onClose: () => void
}

/** Makes a lead or a ticket of an inquiry. Whoever has written it may be a customer already: then they are chosen. */
export function InquiryIntakeForm({ inquiry, onMade, onClose }: InquiryIntakeFormProps) {
  const t = useText()
  const { language } = useLanguage()
  const { instant } = useCrmFormatters()
  const { id, name, company, email } = inquiry
  const { isHidden, isLocked } = useFieldAccess()
  const known = useRecords(
    'CrmCustomer',
    isHidden('contact_points') ? null : { query: { contact_keys: email, archived_at: null }, limit: 1 },
  )
  const { queues, from } = useQueues()
  const hasNoQueue = !queues.length && !from.isLoading
  const draft = useCrmDraft(
    'DISCOVERY_INTAKE',
    {
      kind: (hasNoQueue && !from.error ? 'LEAD' : 'TICKET') as IntakeKind,
      customer_id: known.records[0]?.id ?? '',
      title: '',
      queue_id: queues[0]?.id ?? '',
    },
    id,
  )
  const { fields, update } = draft
  const { kind, customer_id, title } = fields
  const queue_id = kind === 'TICKET' ? fields.queue_id : undefined
  const [isReviewed, setIsReviewed] = useReview(kind, customer_id, title, queue_id)

  return (
    <DraftDialog
      title={t('Original inquiry')}
      saveLabel={t('Create original CRM destination')}
      className="rd-dialog--long md:w-[560px]"
      canSave={isReviewed && !!customer_id && !!title.trim() && queue_id !== ''}
      draft={draft}
      save={async () => {
        const source = isLocked('source') ? undefined : t('Website')
        const asked = { inquiry_id: id, kind, title, customer_id, queue_id, source }
        onMade(await draft.request.send(inquiries.intakeInquiry, asked, title))
        return false // that leads elsewhere, and closes this
      }}
      onClose={onClose}
    >
      <InquiryText inquiry={inquiry} received={instant(inquiry.receivedAt)} />
      <CustomerField
        value={customer_id}
        onChange={customer_id => update('customer_id', customer_id)}
        newcomer={{ PERSON: name, COMPANY: company, email }}
      />
      <div className="grid gap-lg md:grid-cols-2">
        <ChoiceField
          label={t('Destination')}
          value={kind}
          onChange={kind => update('kind', kind)}
          options={KINDS.map(kind => [kind, recordKindLabel(kind, language)] as const)}
        />
        {kind === 'TICKET' && queues.length > 0 && (
          <ChoiceField
            label={t('Queue')}
            value={fields.queue_id}
            onChange={queue_id => update('queue_id', queue_id)}
            options={queues.map(({ id, name }) => [id, name] as const)}
          />
        )}
      </div>
      {kind === 'TICKET' && hasNoQueue && <MissingSetup kind="TICKET" from={from} />}
      <FormField label={t('Record title')}>
        <Input dir="auto" maxLength={200} value={title} onChange={event => update('title', event.target.value)} />
      </FormField>
      <Checkbox checked={isReviewed} onCheckedChange={setIsReviewed}>
        {t('I reviewed the original inquiry, existing customer, and destination.')}
      </Checkbox>
    </DraftDialog>
  )
}
