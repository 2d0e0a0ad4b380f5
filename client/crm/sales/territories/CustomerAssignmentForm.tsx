import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { ClosedNotice } from '#client/crm/records/shared/ClosedNotice.tsx'
import { FieldInput } from '#client/crm/records/shared/fields/FieldInput.tsx'
import { LockedFields } from '#client/crm/records/shared/fields/LockedFields.tsx'
import { useFields } from '#client/crm/records/shared/fields/useFields.ts'
import { useEditedRecord } from '#client/crm/records/shared/useEditedRecord.ts'
import { WaitingEditor } from '#client/crm/records/shared/WaitingEditor.tsx'
import { useCustomerDefinitions } from '#client/crm/sales/shared/useCustomerDefinitions.ts'
import { useText } from '#client/crm/sales/territories/copy.ts'
import { assignCustomer } from '#client/crm/sales/territories/data.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { CrmCurrentVersionNotice } from '#client/ui/requests/CrmCurrentVersionNotice.tsx'
import { DraftDialog } from '#client/ui/requests/DraftDialog.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import type { RecordOf } from '#common/core/records.ts'

interface CustomerAssignmentFormProps {
  customer_id: string
  onClose: () => void
}

/** Which stage and territory a customer has, who answers for them there, and why that changes. */
export default function CustomerAssignmentForm({ customer_id, onClose }: CustomerAssignmentFormProps) {
  const { record, isGone, isLoading, error, reload } = useEditedRecord('CrmCustomer', customer_id)
  if (!record) return <WaitingEditor from={{ isLoading, error, reload }} onClose={onClose} />
  return <AssignmentForm customer={record} isGone={isGone} onClose={onClose} />
}

interface AssignmentFormProps {
  customer: RecordOf<'CrmCustomer'>
  isGone: boolean
  onClose: () => void
}

function AssignmentForm({ customer, isGone, onClose }: AssignmentFormProps) {
  const t = useText()
  const { id: customer_id, record_revision: revision, name } = customer
  const draft = useCrmDraft(
    'CUSTOMER_ASSIGNMENT',
    {
      lifecycle_id: customer.lifecycle_id ?? '',
      territory_id: customer.territory_id ?? '',
      territory_owner_email: customer.territory_owner_email ?? '',
      territory_team_id: customer.territory_team_id ?? '',
      territory_starts_on: customer.territory_starts_on ?? '',
      territory_ends_on: customer.territory_ends_on ?? '',
      reason: '',
    },
    customer_id,
  )
  const { fields, changes, request } = draft
  const nextStages = useNextStages(customer.lifecycle_id)
  const known = useFields('CUSTOMER').filter(
    ({ uses, partOf }) => uses.includes('assigned') && (!partOf || !!fields.territory_id),
  )
  const { reason, ...others } = changes
  const isReversed = !!fields.territory_ends_on && fields.territory_ends_on < fields.territory_starts_on
  const typed = Object.fromEntries(Object.entries(others).map(([name, value]) => [name, value || null]))
  return (
    <DraftDialog
      title={t('Lifecycle and territory')}
      description={t(
        'These assignments are independent of lead and deal status and do not grant business-record access.',
      )}
      saveLabel={t('Save assignment')}
      canSave={!!reason?.trim() && Object.keys(typed).length > 0 && !isReversed}
      draft={draft}
      save={() => request.send(assignCustomer, { customer_id, revision, ...typed, reason: reason!.trim() }, name)}
      onClose={onClose}
    >
      <ClosedNotice record={customer} isGone={isGone} />
      <CrmCurrentVersionNotice draft={draft} />
      <div className="grid gap-lg md:grid-cols-2">
        {known.map(field => (
          <FieldInput
            key={field.name}
            field={field.type === 'lifecycle' ? { ...field, options: nextStages } : field}
            values={fields}
            onChange={draft.replace}
          />
        ))}
      </div>
      {isReversed && (
        <p role="alert" className="rd-hint rd-hint--error">
          {t('This ends before it starts.')}
        </p>
      )}
      <FormField label={t('Reason for change')} hint={t('Say why, for whoever asks later.')}>
        <Textarea
          dir="auto"
          rows={2}
          maxLength={4000}
          value={fields.reason}
          onChange={event => draft.update('reason', event.target.value)}
        />
      </FormField>
      <LockedFields fields={known} />
    </DraftDialog>
  )
}

/** The stages that follow this one, by their ids. Whoever configures the CRM can choose any, and so can all for a first one. */
function useNextStages(id?: string | null) {
  const mayConfigure = useCrmGate().access?.capabilities.configure
  const { definitions } = useCustomerDefinitions('CrmLifecycleStage')
  const from = definitions.find(stage => stage.id === id)
  if (!from || mayConfigure) return undefined
  const { nextKeys } = from.current as RecordOf<'CrmLifecycleStage'>['current'] & object
  return definitions.flatMap(({ id, key }) => (nextKeys.includes(key) ? id : []))
}
