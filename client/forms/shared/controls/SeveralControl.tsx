/*
 * Lets people tick several options in a menu and keeps them as an array of strings. The button
 * shows the ticked ones joined by commas, or the placeholder while there are none.
 */
import { useText } from '#client/forms/shared/copy.ts'
import type { FormControlProps } from '#client/forms/shared/formField.ts'
import {
  DropdownMenu,
  DropdownMenuCheckboxItem,
  DropdownMenuContent,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { useEditableFormField } from '#client/ui/kit/FormField.tsx'
import { ChevronDownGlyph } from '#client/ui/kit/glyphs.tsx'

/** Some of the options, from a menu that stays open. */
export default function SeveralControl({ field, value, onChange }: FormControlProps) {
  const t = useText()
  const labelled = useEditableFormField()
  // A value that is no array counts as nothing ticked, and the first tick replaces it.
  const chosen = Array.isArray(value) ? (value as string[]) : []
  // A new tick goes to the end, so the answer follows the order of ticking: C and then A gives 'C,
  // A'. Options serve as both React keys and stored values, so they have to differ from one
  // another.
  return (
    <DropdownMenu>
      <DropdownMenuTrigger>
        <button type="button" className="rd-field form-day" {...labelled}>
          {chosen.length ? (
            <bdi>{chosen.join(', ')}</bdi>
          ) : (
            <span className="text-muted">{field.placeholder || t('Select...')}</span>
          )}
          <ChevronDownGlyph className="ms-auto shrink-0 text-muted" />
        </button>
      </DropdownMenuTrigger>
      <DropdownMenuContent>
        {field.options?.map(option => (
          <DropdownMenuCheckboxItem
            key={option}
            checked={chosen.includes(option)}
            onSelect={event => event.preventDefault()} // more may follow
            onCheckedChange={isChosen =>
              onChange(isChosen ? [...chosen, option] : chosen.filter(other => other !== option))
            }
          >
            <bdi>{option}</bdi>
          </DropdownMenuCheckboxItem>
        ))}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
