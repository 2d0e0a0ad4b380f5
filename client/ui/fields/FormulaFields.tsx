import '#client/ui/fields/FieldInputs.css'
import type { ReactNode } from 'react'
import { useText } from '#client/ui/fields/copy.ts'
import { NumberFieldInput } from '#client/ui/fields/NumberFieldInput.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { toDecimal } from '#common/core/decimals.ts'
import { FORMULA_OPERATIONS, type FormulaExpression, type FormulaInput, type Rollup } from '#common/fields/formula.ts'

const LITERAL = 'LITERAL'
const kindOf = (formula: FormulaExpression) =>
  'op' in formula ? formula.op : 'rollup' in formula ? formula.rollup : LITERAL
type Kind = ReturnType<typeof kindOf>

const zero = { literal: '0' }
function begin(kind: Kind, currency = 'IRR'): FormulaExpression {
  if (kind === LITERAL) return zero
  if (kind === 'DEAL_COUNT') return { rollup: kind }
  if (kind === 'WON_AMOUNT') return { rollup: kind, currency }
  return { op: kind, args: [zero, zero] }
}

interface FormulaFieldsProps {
  value: FormulaExpression | null | undefined
  onChange: (formula: FormulaExpression) => void
  /** The other fields that are numbers, with what people call them. */
  numbers: readonly (readonly [key: string, title: string])[]
  /** What deals can be added up to, where there are any, with the control that asks for a currency. */
  rollups?: {
    kinds: readonly Rollup['rollup'][]
    /** The currency with which one begins. */
    usual: string
    currency: (value: string, onChange: (value: string) => void) => ReactNode
  }
}

/** What a computed field comes to. */
export function FormulaFields({ value, onChange, numbers, rollups }: FormulaFieldsProps) {
  const t = useText()
  const formula = value ?? zero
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
  const kinds: readonly Kind[] = [LITERAL, ...FORMULA_OPERATIONS, ...(rollups?.kinds ?? [])]
  return (
    <fieldset className="grid gap-md">
      <legend className="rd-label">{t('Computed value')}</legend>
      <ChoiceField<Kind>
        label={t('Calculation')}
        value={kindOf(formula)}
        onChange={kind => onChange(begin(kind, rollups?.usual))}
        options={kinds.map(kind => [kind, names[kind]])}
      />
      {'literal' in formula && (
        <NumberField label={t('Number')} value={formula.literal} onChange={literal => onChange({ literal })} />
      )}
      {'args' in formula &&
        formula.args.map((input, at) => (
          <InputField
            key={at}
            label={t('Input {0}', at + 1)}
            numbers={numbers}
            value={input}
            onChange={next => onChange({ ...formula, args: at ? [formula.args[0], next] : [next, formula.args[1]] })}
          />
        ))}
      {'rollup' in formula && formula.rollup === 'WON_AMOUNT' && (
        <FormField label={t('Currency')}>
          {rollups?.currency(formula.currency, currency => onChange({ ...formula, currency }))}
        </FormField>
      )}
      <p className="rd-hint">
        {t('Missing inputs and division by zero return no value. Results round to four decimal places.')}
      </p>
    </fieldset>
  )
}

interface InputFieldProps extends Pick<FormulaFieldsProps, 'numbers'> {
  label: string
  value: FormulaInput
  onChange: (value: FormulaInput) => void
}

/** A number that somebody writes, or that of another field. */
function InputField({ label, numbers, value, onChange }: InputFieldProps) {
  const t = useText()
  const chosen = 'property' in value ? `:${value.property}` : LITERAL
  const options: [string, string][] = [
    [LITERAL, t('Number')],
    ...numbers.map(([key, title]): [string, string] => [`:${key}`, title]),
  ]
  // What it asked for may be gone since.
  if (!options.some(([key]) => key === chosen)) options.push([chosen, t('This field is gone')])
  return (
    <div className="flex items-end gap-sm">
      <ChoiceField<string>
        label={label}
        className="min-w-0 flex-1"
        value={chosen}
        onChange={key => onChange(key === LITERAL ? zero : { property: key.slice(1) })}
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

const NumberField = ({ label, className, value, onChange }: NumberFieldProps) => (
  <FormField label={label} className={className}>
    <NumberFieldInput
      label={label}
      className="rd-field"
      value={Number(value)}
      onChange={next => onChange(toDecimal(next ?? 0))}
    />
  </FormField>
)
