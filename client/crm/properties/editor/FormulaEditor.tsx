import { CurrencyChoice } from '#client/crm/foundation/shared/CurrencyChoice.tsx'
import { useTypedDecimal } from '#client/crm/foundation/shared/useTypedDecimal.ts'
import { useText } from '#client/crm/properties/copy.ts'
import type { PropertyPartProps } from '#client/crm/properties/editor/PropertyEditor.tsx'
import { useOwnFields } from '#client/crm/records/shared/fields/useFields.ts'
import { useFieldWords } from '#client/crm/records/shared/fields/useFieldWords.ts'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { isDecimal } from '#common/core/decimals.ts'
import { ownName } from '#common/crm/properties/ownField.ts'
import { PROPERTY_TYPES } from '#common/crm/properties/propertyTypes.ts'
import { FORMULA_OPERATIONS, type FormulaExpression, type FormulaInput } from '#common/fields/formula.ts'

const LITERAL = 'LITERAL'
const kindOf = (formula: FormulaExpression) =>
  'op' in formula ? formula.op : 'rollup' in formula ? formula.rollup : LITERAL
type Kind = ReturnType<typeof kindOf>

const zero = { literal: '0' }
function begin(kind: Kind): FormulaExpression {
  if (kind === LITERAL) return zero
  if (kind === 'DEAL_COUNT') return { rollup: kind }
  if (kind === 'WON_AMOUNT') return { rollup: kind, currency: 'IRR' }
  return { op: kind, args: [zero, zero] }
}

/** What a computed property comes to. */
export function FormulaEditor({ form, change, ownKey }: PropertyPartProps & { ownKey: string }) {
  const t = useText()
  const formula = form.formula ?? zero
  const set = (next: FormulaExpression) => change({ formula: next })
  const names: Record<Kind, string> = {
    LITERAL: t('Number'),
    ADD: t('Add'),
    SUBTRACT: t('Subtract'),
    MULTIPLY: t('Multiply'),
    DIVIDE: t('Divide'),
    COALESCE: t('Fallback when missing'),
    DEAL_COUNT: t('Permitted deal count'),
    WON_AMOUNT: t('Won amount in one currency'),
  }
  const hasDeals = form.target === 'CUSTOMER' || form.target === 'RECORD'
  const kinds: Kind[] = [LITERAL, ...FORMULA_OPERATIONS, ...(hasDeals ? (['DEAL_COUNT', 'WON_AMOUNT'] as const) : [])]
  return (
    <fieldset className="grid gap-md">
      <legend className="rd-label">{t('Computed value')}</legend>
      <ChoiceField<Kind>
        label={t('Calculation')}
        value={kindOf(formula)}
        onChange={kind => set(begin(kind))}
        options={kinds.map(kind => [kind, names[kind]])}
      />
      {'literal' in formula && (
        <NumberField label={t('Number')} value={formula.literal} onChange={literal => set({ literal })} />
      )}
      {'args' in formula &&
        formula.args.map((input, at) => (
          <InputField
            key={at}
            label={t('Input {0}', at + 1)}
            target={form.target}
            ownKey={ownKey}
            value={input}
            onChange={next => set({ ...formula, args: at ? [formula.args[0], next] : [next, formula.args[1]] })}
          />
        ))}
      {'rollup' in formula && formula.rollup === 'WON_AMOUNT' && (
        <FormField label={t('Currency')}>
          <CurrencyChoice value={formula.currency} onChange={currency => set({ ...formula, currency })} />
        </FormField>
      )}
      <p className="rd-hint">
        {t('Missing inputs and division by zero return no value. Results round to four decimal places.')}
      </p>
    </fieldset>
  )
}

interface InputFieldProps {
  label: string
  target: string
  ownKey: string
  value: FormulaInput
  onChange: (value: FormulaInput) => void
}

/** A number that somebody writes, or one of the other properties that are numbers. */
function InputField({ label, target, ownKey, value, onChange }: InputFieldProps) {
  const t = useText()
  const { titleOf } = useFieldWords()
  const numbers = useOwnFields(target).filter(
    ({ own, name }) => PROPERTY_TYPES[own!.schema.type].isNumber && name !== ownName(ownKey),
  )
  const chosen = 'property' in value ? ownName(value.property) : LITERAL
  const options = [[LITERAL, t('Number')] as const, ...numbers.map(field => [field.name, titleOf(field)] as const)]
  // What it asked for may have been retired since.
  if (!options.some(([name]) => name === chosen)) options.push([chosen, t('Original item unavailable')])
  return (
    <div className="flex items-end gap-sm">
      <ChoiceField
        label={label}
        className="min-w-0 flex-1"
        value={chosen}
        onChange={name => onChange(name === LITERAL ? zero : { property: name.slice(ownName('').length) })}
        options={options}
      />
      {'literal' in value && (
        <NumberField
          label={t('Number')}
          className="w-[120px]"
          value={value.literal}
          onChange={literal => onChange({ literal })}
        />
      )}
    </div>
  )
}

interface NumberFieldProps {
  label: string
  className?: string
  value: string
  onChange: (value: string) => void
}

function NumberField({ label, className, value, onChange }: NumberFieldProps) {
  const t = useText()
  const { isWrong, field } = useTypedDecimal({
    value,
    isFit: isDecimal,
    onChange: next => next !== undefined && onChange(next || '0'),
  })
  return (
    <FormField label={label} className={className} error={isWrong ? t('Write a number.') : undefined}>
      <Input {...field} />
    </FormField>
  )
}
