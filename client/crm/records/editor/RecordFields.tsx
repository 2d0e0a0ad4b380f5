import { useLanguage } from '#client/core/text/useLanguage.ts'
import { AmountField } from '#client/crm/records/editor/AmountField.tsx'
import { useText } from '#client/crm/records/editor/copy.ts'
import { StageField, useStages } from '#client/crm/records/editor/StageField.tsx'
import type { TypedRecord } from '#client/crm/records/editor/typedRecord.ts'
import { CrmDay } from '#client/crm/records/shared/CrmDay.tsx'
import { CustomerField } from '#client/crm/records/shared/CustomerField.tsx'
import { MissingSetup } from '#client/crm/records/shared/MissingSetup.tsx'
import { useQueues } from '#client/crm/records/shared/useQueues.ts'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import {
  LEAD_STATUSES,
  RECORD_PRIORITIES,
  recordStatusLabel,
  TICKET_STATUSES,
} from '#common/crm/records/recordLabels.ts'
import type { EditedKind } from '#common/crm/records/records.ts'

interface FieldsProps {
  fields: TypedRecord
  onChange: (changes: Partial<TypedRecord>) => void
}

interface RecordFieldsProps extends FieldsProps {
  kind: EditedKind
}

/** What people fill in for a lead, a deal or a ticket. */
export function RecordFields({ kind, ...props }: RecordFieldsProps) {
  const t = useText()
  const { fields, onChange } = props
  const Others = { LEAD: LeadFields, DEAL: DealFields, TICKET: TicketFields }[kind]
  return (
    <div className="grid gap-lg md:grid-cols-2">
      <FormField label={t('Title')} className="md:col-span-2">
        <Input
          dir="auto"
          maxLength={200}
          value={fields.title}
          onChange={event => onChange({ title: event.target.value })}
        />
      </FormField>
      <div className="md:col-span-2">
        <CustomerField value={fields.customer_id} onChange={customer_id => onChange({ customer_id })} />
      </div>
      <Others {...props} />
    </div>
  )
}

function LeadFields({ fields, onChange }: FieldsProps) {
  const t = useText()
  const options = useStatuses(LEAD_STATUSES)
  return (
    <>
      {/* What has become of a lead that was converted, nobody changes here. */}
      {fields.status !== 'CONVERTED' && (
        <ChoiceField
          label={t('Status')}
          value={fields.status}
          options={options}
          onChange={status => onChange({ status })}
        />
      )}
      <FormField label={t('Source')}>
        <Input
          dir="auto"
          maxLength={200}
          placeholder={t('Such as a fair or a recommendation')}
          value={fields.source}
          onChange={event => onChange({ source: event.target.value })}
        />
      </FormField>
      <LongField
        label={t('Qualification')}
        value={fields.qualification}
        onChange={qualification => onChange({ qualification })}
      />
    </>
  )
}

export function DealFields({ fields, onChange }: FieldsProps) {
  const t = useText()
  const { pipelines, stage, from } = useStages(fields.stage_id)
  if (!pipelines.length && !from.isLoading) return <MissingSetup kind="DEAL" from={from} />
  return (
    <>
      <StageField value={fields.stage_id} onChange={stage_id => onChange({ stage_id })} />
      <CrmDay
        label={t('Expected close')}
        value={fields.expected_close}
        onChange={expected_close => onChange({ expected_close })}
      />
      <div className="md:col-span-2">
        <AmountField amount={fields.amount} currency={fields.currency} onChange={onChange} />
      </div>
      {((stage && stage.category !== 'OPEN') || fields.close_reason) && (
        <LongField
          label={t('Close reason')}
          value={fields.close_reason}
          onChange={close_reason => onChange({ close_reason })}
        />
      )}
    </>
  )
}

function TicketFields({ fields, onChange }: FieldsProps) {
  const t = useText()
  const { queues, from } = useQueues(fields.queue_id)
  const statuses = useStatuses(TICKET_STATUSES)
  const priorities = useStatuses(RECORD_PRIORITIES)
  if (!queues.length && !from.isLoading) return <MissingSetup kind="TICKET" from={from} />
  return (
    <>
      <ChoiceField
        label={t('Queue')}
        value={fields.queue_id}
        options={queues.map(({ id, name }) => [id, name] as const)}
        onChange={queue_id => onChange({ queue_id })}
      />
      <ChoiceField
        label={t('Priority')}
        value={fields.priority}
        options={priorities}
        onChange={priority => onChange({ priority })}
      />
      <ChoiceField
        label={t('Status')}
        value={fields.status}
        options={statuses}
        onChange={status => onChange({ status })}
      />
      <LongField
        label={t('Description')}
        maxLength={20_000}
        value={fields.description}
        onChange={description => onChange({ description })}
      />
    </>
  )
}

function useStatuses<Value extends string>(values: readonly Value[]) {
  const { language } = useLanguage()
  return values.map(value => [value, recordStatusLabel(value, language)] as const)
}

interface LongFieldProps {
  label: string
  value: string
  onChange: (value: string) => void
  maxLength?: number
}

const LongField = ({ label, onChange, maxLength = 2000, value }: LongFieldProps) => (
  <FormField label={label} className="md:col-span-2">
    <Textarea
      dir="auto"
      rows={3}
      maxLength={maxLength}
      value={value}
      onChange={event => onChange(event.target.value)}
    />
  </FormField>
)
