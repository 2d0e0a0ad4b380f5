import { useText } from '#client/crm/properties/copy.ts'
import { useMarkWords } from '#client/crm/properties/shared/useMarkWords.ts'
import { useFields } from '#client/crm/records/shared/fields/useFields.ts'
import { useFieldWords } from '#client/crm/records/shared/fields/useFieldWords.ts'
import { useFilterOptions } from '#client/crm/records/shared/fields/useFilterOptions.ts'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { RiridaSliders } from '#client/ui/icons/RiridaSliders.ts'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { markOf, readMark, targetOf } from '#common/crm/properties/ownField.ts'
import type { PropertyTarget } from '#common/crm/properties/records.ts'
import type { CrmField, FieldKind } from '#common/crm/records/fields.ts'

/** Radix knows no item without a value. */
const ALL = '*'

interface OwnFiltersProps {
  kind: FieldKind
  /** One for each field by which the list is limited: see `marks` of a search. */
  marks: readonly string[]
  onChange: (marks: string[]) => void
}

/** Limits a list by what people choose in the fields that the workspace has defined itself. Without any such field there is nothing. */
export function OwnFilters({ kind, marks, onChange }: OwnFiltersProps) {
  const t = useText()
  const sayMark = useMarkWords(kind)
  const fields = useFields(kind).filter(({ own, uses }) => own && uses.includes('filter'))
  if (!fields.length) return null
  const markFor = (name: string) => marks.find(mark => readMark(mark).name === name)
  const without = (name: string) => marks.filter(mark => readMark(mark).name !== name)
  return (
    <>
      <Popover>
        <PopoverTrigger>
          <RiridaIconButton label={t('Filters')}>
            <RiridaSliders size={16} />
          </RiridaIconButton>
        </PopoverTrigger>
        <PopoverContent align="start">
          <div className="grid w-[min(300px,80vw)] gap-md p-md">
            <Choices
              target={targetOf(kind)}
              fields={fields}
              markFor={markFor}
              onChange={(name, next) => onChange([...without(name), ...(next ? [next] : [])])}
            />
          </div>
        </PopoverContent>
      </Popover>
      {fields.map(field => {
        const mark = markFor(field.name)
        if (!mark) return null
        const said = sayMark(mark)!
        return (
          <Chip
            key={field.name}
            aria-label={t('Remove filter: {0}', said)}
            onClick={() => onChange(without(field.name))}
          >
            <bdi>{said}</bdi>
            <RiridaClose />
          </Chip>
        )
      })}
    </>
  )
}

interface ChoicesProps {
  target: PropertyTarget
  fields: readonly CrmField[]
  markFor: (name: string) => string | undefined
  onChange: (name: string, mark?: string) => void
}

/** What there is to choose from is asked once somebody looks. */
function Choices({ target, fields, markFor, onChange }: ChoicesProps) {
  const t = useText()
  const { titleOf } = useFieldWords()
  const optionsOf = useFilterOptions(target)
  return fields.map(field => (
    <ChoiceField
      key={field.name}
      label={titleOf(field)}
      value={markFor(field.name) ?? ALL}
      onChange={next => onChange(field.name, next === ALL ? undefined : next)}
      options={[[ALL, t('All')], ...optionsOf(field).map(([value, label]) => [markOf(field, value), label] as const)]}
    />
  ))
}
