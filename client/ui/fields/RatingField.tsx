/*
 * Draws one button for each star from 1 to `MOST_STARS` and marks those up to `value` as pressed.
 * The component keeps no state: a press only reports a number through `onChange`, and the stars
 * change when the caller passes the new `value`. At 3, pressing the fifth star reports 5, the
 * second 2 and the third 0.
 */
import './FieldInputs.css'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { RiridaStar } from '#client/ui/icons/RiridaStar.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

export const MOST_STARS = 5

interface RatingFieldProps {
  label: string
  value: number
  onChange: (value: number) => unknown
}

/** Stars to press. Pressing the last one again takes them all away. */
export function RatingField({ label, value, onChange }: RatingFieldProps) {
  const { language } = useLanguage()
  return (
    <fieldset aria-label={label} className="custom-field-stars">
      {Array.from({ length: MOST_STARS }, (_, at) => at + 1).map(count => (
        <button
          key={count}
          type="button"
          aria-label={formatNumber(count, language)}
          aria-pressed={count <= value}
          onClick={() => onChange(count === value ? 0 : count)}
        >
          <RiridaStar size={16} data-on={count <= value || undefined} />
        </button>
      ))}
    </fieldset>
  )
}
