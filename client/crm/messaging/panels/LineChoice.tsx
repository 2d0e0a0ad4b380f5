/*
 * Offers the lines of an account as checkboxes and hands the parent the full new selection on each
 * change.
 */
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'

interface LineChoiceProps {
  title: string
  lines: readonly string[]
  /**
   * Owned by the parent. A line in here that is missing from lines gets no checkbox, but stays in
   * the selection when others change.
   */
  value: readonly string[]
  onChange: (lines: string[]) => void
}

/** Some of the numbers of an account. */
export const LineChoice = ({ title, lines, value, onChange }: LineChoiceProps) => (
  <fieldset className="grid gap-xs">
    <legend className="mb-sm font-medium">{title}</legend>
    {lines.map(line => (
      <Checkbox
        key={line}
        checked={value.includes(line)}
        onCheckedChange={isChosen => onChange(isChosen ? [...value, line] : value.filter(each => each !== line))}
      >
        <bdi dir="ltr">{line}</bdi>
      </Checkbox>
    ))}
  </fieldset>
)
