import type { ReactNode } from 'react'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/imports/copy.ts'
import { ContactFields } from '#client/crm/records/shared/fields/ContactFields.tsx'
import { FieldInput } from '#client/crm/records/shared/fields/FieldInput.tsx'
import { useOwnFields } from '#client/crm/records/shared/fields/useFields.ts'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { CUSTOMER_KINDS } from '#common/crm/customers/records.ts'
import { countedIn } from '#common/crm/imports/countedIn.ts'
import type { ImportedCustomer } from '#common/crm/imports/records.ts'
import { recordStatusLabel } from '#common/crm/records/recordLabels.ts'

interface RowCorrectionProps {
  import_id: string
  customer: ImportedCustomer
  /** What the file says wrongly, by the titles of its fields. */
  unread?: Record<string, string>
  onChange: (customer: ImportedCustomer) => void
  /** Why. */
  children: ReactNode
}

/** Puts right what a file says of a customer. The row itself stays as it was. */
export function RowCorrection({ import_id, customer, unread = {}, onChange, children }: RowCorrectionProps) {
  const t = useText()
  const { language } = useLanguage()
  const misread = useOwnFields('CUSTOMER').filter(({ title }) => Object.hasOwn(unread, title[0]))
  const { own = {} } = customer
  const { headers = [], columns = [], constants } = useRecord('CrmImport', import_id).record ?? {}
  const currencyOf = (name: string) =>
    countedIn(headers[columns.indexOf(name)] ?? '').currency ?? constants?.currency ?? ''
  return (
    <fieldset className="grid gap-lg" aria-label={t('Correct this row')}>
      <p className="type-caption text-muted">
        {t(
          'The original row is retained. Corrections help create or match the intended customer; linking preserves the existing customer’s details.',
        )}
      </p>
      <ChoiceField
        label={t('Corrected customer type')}
        value={customer.kind}
        onChange={kind => onChange({ ...customer, kind })}
        options={CUSTOMER_KINDS.map(kind => [kind, recordStatusLabel(kind, language)] as const)}
      />
      <FormField label={t('Corrected customer name')}>
        <Input
          dir="auto"
          maxLength={200}
          value={customer.name}
          onChange={event => onChange({ ...customer, name: event.target.value })}
        />
      </FormField>
      <ContactFields
        contacts={customer.contact_points}
        onChange={contact_points => onChange({ ...customer, contact_points })}
      />
      {misread.map(field => (
        <FieldInput<Record<string, unknown>>
          key={field.name}
          field={field}
          values={{ [field.name]: own[field.name] ?? '', currency: currencyOf(field.name) }}
          onChange={changes => onChange({ ...customer, own: { ...own, ...changes } })}
        />
      ))}
      {children}
    </fieldset>
  )
}
