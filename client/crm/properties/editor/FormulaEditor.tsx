import { CurrencyChoice } from '#client/crm/foundation/shared/CurrencyChoice.tsx'
import type { PropertyPartProps } from '#client/crm/properties/editor/PropertyEditor.tsx'
import { useOwnFields } from '#client/crm/records/shared/fields/useFields.ts'
import { useFieldWords } from '#client/crm/records/shared/fields/useFieldWords.ts'
import { FormulaFields } from '#client/ui/fields/FormulaFields.tsx'
import { ownName } from '#common/crm/properties/ownField.ts'
import { PROPERTY_TYPES } from '#common/crm/properties/propertyTypes.ts'

/** What a computed property comes to, from others of the same, and from deals. */
export function FormulaEditor({ form, change, ownKey }: PropertyPartProps & { ownKey: string }) {
  const { titleOf } = useFieldWords()
  const numbers = useOwnFields(form.target).filter(
    ({ own, name }) => PROPERTY_TYPES[own!.schema.type].isNumber && name !== ownName(ownKey),
  )
  const hasDeals = form.target === 'CUSTOMER' || form.target === 'RECORD'
  return (
    <FormulaFields
      value={form.formula}
      onChange={formula => change({ formula })}
      numbers={numbers.map(field => [field.name.slice(ownName('').length), titleOf(field)])}
      rollups={
        hasDeals
          ? {
              kinds: ['DEAL_COUNT', 'WON_AMOUNT'],
              currency: (value, onChange) => <CurrencyChoice value={value} onChange={onChange} />,
            }
          : undefined
      }
    />
  )
}
