import { NumberFieldInput } from '#client/ui/fields/NumberFieldInput.tsx'

interface WholeNumberProps {
  label: string
  value: number
  range: readonly [least: number, most: number]
  onChange: (value: number) => void
}

/** A whole number within bounds: what lies outside becomes the nearest that fits. */
export const WholeNumber = ({ label, value, range: [least, most], onChange }: WholeNumberProps) => (
  <NumberFieldInput
    label={label}
    className="rd-field whole-number"
    value={value}
    commitOnBlur
    onChange={typed => onChange(Math.min(most, Math.max(least, Math.round(typed ?? 0))))}
  />
)
