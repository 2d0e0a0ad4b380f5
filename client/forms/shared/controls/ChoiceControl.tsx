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
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'

const NONE = 'none'

/** One of the options, or several. */
export default function ChoiceControl({ field, value, onChange }: FormControlProps) {
  const t = useText()
  const { options = [], type, placeholder } = field
  if (type === 'MULTISELECT') return <Several field={field} value={value} onChange={onChange} />
  const at = options.indexOf(value as string) // options may be any text, an empty one too
  return (
    <Select value={at < 0 ? '' : String(at)} onValueChange={next => onChange(options[Number(next)] ?? '')}>
      <SelectTrigger aria-required={field.required}>
        <SelectValue placeholder={placeholder || t('Select...')} />
      </SelectTrigger>
      <SelectContent>
        {at >= 0 && <SelectItem value={NONE}>{t('Select...')}</SelectItem>}
        {options.map((option, index) => (
          // oxlint-disable-next-line react/no-array-index-key -- the same text may stand there twice
          <SelectItem key={index} value={String(index)}>
            <bdi>{option}</bdi>
          </SelectItem>
        ))}
      </SelectContent>
    </Select>
  )
}

function Several({ field, value, onChange }: Pick<FormControlProps, 'field' | 'value' | 'onChange'>) {
  const t = useText()
  const labelled = useEditableFormField()
  const chosen = Array.isArray(value) ? (value as string[]) : []
  return (
    <DropdownMenu>
      <DropdownMenuTrigger>
        <button type="button" className="rd-field rd-select-trigger" {...labelled}>
          {chosen.length ? (
            <bdi>{chosen.join(', ')}</bdi>
          ) : (
            <span className="text-muted">{field.placeholder || t('Select...')}</span>
          )}
          <ChevronDownGlyph className="rd-select-arrow" />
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
