import type { ReactNode } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/imports/copy.ts'
import { ContactFields } from '#client/crm/records/shared/fields/ContactFields.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { CUSTOMER_KINDS } from '#common/crm/customers/records.ts'
import type { ImportedCustomer } from '#common/crm/imports/records.ts'
import { recordStatusLabel } from '#common/crm/records/recordLabels.ts'

interface RowCorrectionProps {
  customer: ImportedCustomer
  onChange: (customer: ImportedCustomer) => void
  /** Why. */
  children: ReactNode
}

/** Puts right what a file says of a customer. The row itself stays as it was. */
export function RowCorrection({ customer, onChange, children }: RowCorrectionProps) {
  const t = useText()
  const { language } = useLanguage()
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
      {children}
    </fieldset>
  )
}
