import { NumberFieldInput } from '#client/ui/fields/NumberFieldInput.tsx'

interface NumberFactProps {
  label: string
  unit?: string
  value: number | null | undefined
  onChange: (value: number | null) => void
}

/** A small number among the facts of a sample. There is nothing below zero. */
export const NumberFact = ({ label, unit, value, onChange }: NumberFactProps) => (
  <span className="inline-flex items-center type-caption text-muted">
    <NumberFieldInput
      label={label}
      className="automation-fact"
      value={value ?? null}
      onChange={number => onChange(number === null ? null : Math.max(0, number))}
    />
    {unit}
  </span>
)
