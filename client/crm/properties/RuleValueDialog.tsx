import { useState } from 'react'
import { useText } from '#client/crm/properties/copy.ts'
import type { RuleValue } from '#client/crm/properties/shared/openRuleValue.ts'
import { ReferenceField } from '#client/crm/properties/shared/ReferenceField.tsx'
import { FieldInput } from '#client/crm/records/shared/fields/FieldInput.tsx'
import { useFieldWords } from '#client/crm/records/shared/fields/useFieldWords.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import type { PropertyReference } from '#common/crm/properties/propertyTypes.ts'

/** The input of the property itself: what the rule writes there is checked in the same way. */
export default function RuleValueDialog({ field, onSave, onClose, ...before }: RuleValue & { onClose: () => void }) {
  const t = useText()
  const { titleOf, textOf } = useFieldWords()
  const [{ value, named }, setChosen] = useState<Pick<RuleValue, 'value' | 'named'>>(before)
  const title = titleOf(field)
  const label = field.type === 'reference' ? named : textOf(field, value)
  return (
    <FormDialog
      title={title}
      saveLabel={t('Save value')}
      canSave={!!label}
      save={() => onSave(value, label)}
      onClose={onClose}
      className="md:w-[440px]"
    >
      {field.type === 'reference' ? (
        <ReferenceField
          label={title}
          type={field.own!.schema.type}
          value={value as PropertyReference | ''}
          named={named}
          onChange={(next, name = '') => setChosen({ value: next ?? '', named: name })}
        />
      ) : (
        <FieldInput
          field={field}
          values={{ [field.name]: value }}
          onChange={changes => setChosen({ value: changes[field.name], named: '' })}
        />
      )}
    </FormDialog>
  )
}
