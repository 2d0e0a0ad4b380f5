import { useAnswer } from '#client/core/data/useAnswer.ts'
import { CurrencyChoice } from '#client/crm/foundation/shared/CurrencyChoice.tsx'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { previewFormula } from '#client/crm/properties/data.ts'
import type { PropertyPartProps } from '#client/crm/properties/editor/PropertyEditor.tsx'
import { useOwnFields } from '#client/crm/records/shared/fields/useFields.ts'
import { useFieldWords } from '#client/crm/records/shared/fields/useFieldWords.ts'
import { useUsualCurrency } from '#client/crm/records/shared/useUsualCurrency.ts'
import { useSettled } from '#client/ui/command/useSettled.ts'
import { FormulaFields } from '#client/ui/fields/FormulaFields.tsx'
import { ownName } from '#common/crm/properties/ownField.ts'
import { PROPERTY_TYPES } from '#common/crm/properties/propertyTypes.ts'
import type { PropertyTarget } from '#common/crm/properties/records.ts'
import type { FormulaExpression } from '#common/fields/formula.ts'

/** What a computed property comes to, from others of the same, and from deals. */
export function FormulaEditor({ form, change, ownKey }: PropertyPartProps & { ownKey: string }) {
  const { titleOf } = useFieldWords()
  const numbers = useOwnFields(form.target).filter(
    ({ own, name }) => PROPERTY_TYPES[own!.schema.type].isNumber && name !== ownName(ownKey),
  )
  const usual = useUsualCurrency()
  const hasDeals = form.target === 'CUSTOMER' || form.target === 'RECORD'
  return (
    <>
      <FormulaFields
        value={form.formula}
        onChange={formula => change({ formula })}
        numbers={numbers.map(field => [field.name.slice(ownName('').length), titleOf(field)])}
        rollups={
          hasDeals
            ? {
                kinds: ['DEAL_COUNT', 'WON_AMOUNT'],
                usual,
                currency: (value, onChange) => <CurrencyChoice value={value} onChange={onChange} />,
              }
            : undefined
        }
      />
      <FormulaPreview target={form.target} formula={form.formula ?? { literal: '0' }} />
    </>
  )
}

/** What it gives for a few customers, while somebody writes it. */
function FormulaPreview({ target, formula }: { target: PropertyTarget; formula: FormulaExpression }) {
  const { decimal } = useCrmFormatters()
  const asked = useSettled(JSON.stringify({ target, formula }))
  const { answer = [] } = useAnswer(() => previewFormula(JSON.parse(asked)), undefined, asked)
  return (
    answer.length > 0 && (
      <dl>
        {answer.map(({ name, value }, at) => (
          <div key={at} className="flex justify-between gap-md py-xs">
            <dt className="truncate text-muted">
              <bdi className="block truncate">{name}</bdi>
            </dt>
            <dd>{value === undefined ? '—' : <bdi>{decimal(value)}</bdi>}</dd>
          </div>
        ))}
      </dl>
    )
  )
}
