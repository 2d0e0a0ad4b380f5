import '#client/crm/customers/customers.css'
import { useState } from 'react'
import { refusalCode } from '#client/core/http/requestErrors.ts'
import { useText } from '#client/crm/customers/copy.ts'
import { saveCustomer } from '#client/crm/customers/data.ts'
import { AlikeCustomers } from '#client/crm/customers/shared/AlikeCustomers.tsx'
import { candidatesIn, takenIn } from '#client/crm/customers/shared/candidatesIn.ts'
import type { CustomerEditing } from '#client/crm/customers/shared/openCustomerEditor.ts'
import { ClosedNotice } from '#client/crm/records/shared/ClosedNotice.tsx'
import { FieldInput } from '#client/crm/records/shared/fields/FieldInput.tsx'
import { LockedFields } from '#client/crm/records/shared/fields/LockedFields.tsx'
import { useFields } from '#client/crm/records/shared/fields/useFields.ts'
import { useFieldWords } from '#client/crm/records/shared/fields/useFieldWords.ts'
import { OvertakenFields } from '#client/crm/records/shared/OvertakenFields.tsx'
import { useEditedRecord } from '#client/crm/records/shared/useEditedRecord.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { SegmentedControl } from '#client/ui/kit/SegmentedControl.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { DraftDialog } from '#client/ui/requests/DraftDialog.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { CustomerFields, DuplicateCandidate } from '#common/crm/customers/functions.ts'
import type { CrmCustomerKind, CustomerContactPoint } from '#common/crm/customers/records.ts'
import { typedAs } from '#common/crm/customers/typedAs.ts'

const fieldsOf = (customer: RecordOf<'CrmCustomer'>): CustomerFields => ({
  kind: customer.kind,
  name: customer.name,
  contact_points: (customer.contact_points ?? []).map(typedAs),
})

/** Edits a customer: their name, and the ways to reach them. */
export default function CustomerEditor(props: CustomerEditing & { onClose: () => void }) {
  const { kind = 'PERSON', name = '', email, phone, customer_id, onSaved, onClose } = props
  const t = useText()
  const { record: customer, isGone, reload } = useEditedRecord('CrmCustomer', customer_id)
  const draft = useCrmDraft<CustomerFields>(
    'CRM_CUSTOMER',
    customer
      ? fieldsOf(customer)
      : {
          kind,
          name,
          contact_points: [
            ...(email ? [{ kind: 'EMAIL' as const, value: email }] : []),
            ...(phone ? [{ kind: 'PHONE' as const, value: phone }] : []),
          ],
        },
    customer_id ?? kind,
    customer_id ? undefined : { name, email, phone },
  )
  const [candidates, setCandidates] = useState<DuplicateCandidate[]>([])
  const [reason, setReason] = useState('')
  const { fields, changes } = draft
  const known = useFields('CUSTOMER', { isNew: !customer_id })
  const mayReach = known.some(({ name, isLocked }) => name === 'contact_points' && !isLocked)
  const { titleOf, optionsOf } = useFieldWords()
  const overtaken = draft.overtaken.filter(each => known.some(({ name, isLocked }) => name === each && !isLocked))
  /** Of the ways to reach them, those that the person has added stay beside the newer ones. */
  function takeOver(newer: Partial<CustomerFields>) {
    const gone = [...(newer.contact_points ?? []), ...(customer?.retired_contacts ?? [])]
    const added = fields.contact_points.filter(({ value }) => !gone.some(each => each.value === value.trim()))
    draft.discard(Object.keys(newer) as (keyof CustomerFields)[])
    if (newer.contact_points) change({ contact_points: [...newer.contact_points, ...added] })
  }
  function change(typed: Partial<CustomerFields>) {
    draft.replace(typed)
    if (!typed.contact_points) return
    setCandidates([])
    setTaken([])
  }
  const isCompany = fields.kind === 'COMPANY'
  const contact_points = fields.contact_points.filter(({ value }) => value.trim())
  const isReviewed = !candidates.length || !!reason.trim()
  const isKept = ({ kind, value }: CustomerContactPoint) =>
    contact_points.some(each => each.kind === kind && each.value.trim() === value)
  const retired = (customer?.retired_contacts ?? []).filter(each => !isKept(each))
  /** The numbers and addresses that go by this change, if the server has asked why. */
  const [taken, setTaken] = useState<string[]>([])
  const [retirement_reason, setRetirementReason] = useState('')

  async function save() {
    const asked = {
      ...(customer_id ? { customer_id, revision: customer?.record_revision, ...changes } : fields),
      ...((!customer_id || changes.contact_points) && { contact_points: mayReach ? contact_points : undefined }),
      ...(taken.length && { retirement_reason }),
      ...(candidates.length && { duplicate_review: { customer_ids: candidates.map(({ id }) => id), reason } }),
    }
    try {
      const saved = await draft.request.send(saveCustomer, asked, fields.name)
      onSaved?.(saved)
      return true
    } catch (error) {
      if (refusalCode(error) === 'STALE') reload() // what others have changed has not come here yet
      const found = candidatesIn(error)
      const gone = takenIn(error)
      if (!found && !gone) throw error
      if (found) setCandidates(found)
      if (gone) setTaken(gone)
      return false // there is more to ask
    }
  }
  const title = customer_id
    ? isCompany
      ? t('Edit company')
      : t('Edit contact')
    : isCompany
      ? t('Add company')
      : t('Add contact')
  return (
    <DraftDialog
      title={title}
      saveLabel={t('Save')}
      canSave={
        !!fields.name.trim() &&
        (draft.isChanged || !customer_id) &&
        isReviewed &&
        !overtaken.length &&
        (!taken.length || !!retirement_reason.trim())
      }
      draft={draft}
      save={save}
      onClose={onClose}
      otherAction={draft.isChanged ? { label: t('Discard draft'), does: () => draft.discard() } : undefined}
    >
      <ClosedNotice record={customer} isGone={isGone} />
      {customer && (
        <OvertakenFields kind="CUSTOMER" overtaken={overtaken} saved={fieldsOf(customer)} onChange={takeOver}>
          {t('Somebody has changed this while you were writing. Take it over first; then change what is still wrong:')}
        </OvertakenFields>
      )}
      {known.map(field => {
        if (!field.uses.includes('typed')) return null
        if (field.name === 'kind' && !field.isLocked)
          return (
            <SegmentedControl
              key={field.name}
              ariaLabel={titleOf(field)}
              value={fields.kind}
              onValueChange={kind => draft.update('kind', kind)}
              options={optionsOf(field).map(([value, label]) => ({ value: value as CrmCustomerKind, label }))}
            />
          )
        return <FieldInput key={field.name} field={field} values={fields} onChange={change} />
      })}
      <LockedFields fields={known.filter(({ uses }) => uses.includes('typed'))} />
      {taken.length > 0 && (
        <FormField label={t('Why is this taken out? {0}', taken.join(', '))}>
          <Textarea
            dir="auto"
            maxLength={4000}
            value={retirement_reason}
            onChange={event => setRetirementReason(event.target.value)}
          />
        </FormField>
      )}
      {mayReach && retired.length > 0 && (
        <details>
          <summary>{t('Retired contact methods')}</summary>
          <ul>
            {retired.map(contact => (
              <li key={`${contact.kind} ${contact.normalized_value}`} className="flex min-h-row items-center gap-md">
                <div className="min-w-0 flex-1">
                  <bdi dir="ltr">{contact.value}</bdi>
                  <p dir="auto" className="text-muted">
                    {contact.reason}
                  </p>
                </div>
                <Button
                  type="button"
                  size="sm"
                  variant="ghost"
                  aria-label={`${t('Restore')}: ${contact.value}`}
                  onClick={() => change({ contact_points: [...fields.contact_points, typedAs(contact)] })}
                >
                  {t('Restore')}
                </Button>
              </li>
            ))}
          </ul>
        </details>
      )}
      {candidates.length > 0 && (
        <>
          <AlikeCustomers
            customers={candidates}
            onTake={
              !customer_id && onSaved
                ? id => {
                    draft.discard()
                    onSaved({ id })
                    onClose()
                  }
                : undefined
            }
          />
          <FormField label={t('Why are both right?')}>
            <Textarea dir="auto" maxLength={2000} value={reason} onChange={event => setReason(event.target.value)} />
          </FormField>
        </>
      )}
    </DraftDialog>
  )
}
