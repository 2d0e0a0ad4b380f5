import '#client/tasks/views/saved/saved.css'
import { type ComponentProps, useId, useMemo, useState } from 'react'
import { useTaskPriorityCatalog } from '#client/core/tasks/useTaskPriorities.ts'
import { useToday } from '#client/core/text/clock.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useTaskPlaces } from '#client/tasks/shared/useTaskPlaces.ts'
import { useText } from '#client/tasks/views/saved/copy.ts'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaTrash } from '#client/ui/icons/RiridaTrash.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { Select, SelectContent, SelectItem, SelectTrigger, SelectValue } from '#client/ui/kit/Select.tsx'
import { personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { addDays } from '#common/core/days.ts'
import { groupBy } from '#common/core/groupBy.ts'
import type { RecordOf } from '#common/core/records.ts'
import { foldLetters } from '#common/core/words.ts'
import { allPriorities, describeTaskPriority, prioritiesForTask } from '#common/tasks/priorities.ts'
import { localizedStatusLabel } from '#common/tasks/statusLabels.ts'
import { VIEW_FILTER_FIELDS, VIEW_FILTER_OPERATORS, type ViewFilter } from '#common/tasks/views/savedViews.ts'

type Suggestion = [value: string, name: string]

function valueOf(typed: string, suggestions: readonly Suggestion[]) {
  const folded = foldLetters(typed.trim())
  return suggestions.find(([, name]) => foldLetters(name) === folded)?.[0]
}

const eachBetweenCommas = (text: string, change: (part: string) => string) =>
  text.replace(/[^,،;]+/g, part => part.replace(part.trim(), () => change(part.trim())))

/** Puts the values in the place of the names that somebody has typed between commas. One name alone may hold a comma. */
const namesToValues = (typed: string, suggestions: readonly Suggestion[]) =>
  valueOf(typed, suggestions) ?? eachBetweenCommas(typed, part => valueOf(part, suggestions) ?? part)

/** The names of values that stand between commas, as far as what is shown leads back to the same values. */
function valuesToNames(values: string, suggestions: readonly Suggestion[]) {
  const nameOf = (text: string) => {
    const name = suggestions.find(([value]) => value === text)?.[1] ?? text
    return namesToValues(name, suggestions) === text ? name : text
  }
  const names = eachBetweenCommas(values, nameOf)
  return namesToValues(names, suggestions) === values ? names : values
}

interface FilterValueProps extends Omit<ComponentProps<typeof Input>, 'value' | 'onChange'> {
  value: string
  suggestions: readonly Suggestion[]
  onChange: (value: string) => void
}

/** Tasks know of the address of "Bea", and of "high" where people read "بالا": whoever writes and reads a filter sees names. */
function FilterValue({ value, suggestions, onChange, ...props }: FilterValueProps) {
  const id = useId()
  const [typed, setTyped] = useState<string>()
  return (
    <>
      <Input
        dir="auto"
        list={id}
        value={typed ?? valuesToNames(value, suggestions)}
        onChange={({ target }) => {
          setTyped(target.value)
          onChange(namesToValues(target.value, suggestions))
        }}
        onBlur={() => setTyped(undefined)}
        {...props}
      />
      <datalist id={id}>
        {suggestions.map(([known, name]) => (
          <option key={known} value={name}>
            {name}
          </option>
        ))}
      </datalist>
    </>
  )
}

interface ViewFiltersProps {
  /** Where the view looks for tasks. */
  place: Pick<RecordOf<'View'>, 'scope_type' | 'scope_id'>
  filters: readonly ViewFilter[]
  onChange: (filters: ViewFilter[]) => void
}

/** What must be true of the tasks of a saved view, one thing in each row. */
export function ViewFilters({ place: { scope_type, scope_id }, filters, onChange }: ViewFiltersProps) {
  const t = useText()
  const { language } = useLanguage()
  const { statuses, placeOf } = useTaskPlaces()
  const { lists } = usePlaces()
  const catalog = useTaskPriorityCatalog()
  const list = scope_type === 'LIST' ? lists.find(({ id }) => id === scope_id) : undefined
  // Elsewhere each list can have its own.
  const priorities = list
    ? prioritiesForTask(catalog, { list_id: list.id, space_id: list.space_id })
    : allPriorities(catalog)
  // Places can call a status differently: what it is called here comes before what others call it.
  const around = lists.filter(({ id, folder_id, space_id }) => [id, folder_id, space_id].includes(scope_id))
  const known = [...around.flatMap(({ id, space_id }) => placeOf({ list_id: id, space_id }).statuses), ...statuses]
  const statusesByName = groupBy(known, status => localizedStatusLabel(status, language))
  const { everybody } = useMemberDirectory()
  const fields: Record<ViewFilter['field'], string> = {
    status_id: t('Status'),
    priority: t('Priority'),
    assignee_emails: t('Assignee'),
    due_date: t('Due Date'),
  }
  const operators: Record<ViewFilter['op'], string> = {
    IN: t('Is'),
    NOT_IN: t('Is Not'),
    CONTAINS: t('Contains'),
    IS_NULL: t('Is Empty'),
  }
  const { formatDate } = useDates()
  const today = useToday()
  const days = useMemo(() => {
    const later = Array.from({ length: 365 }, (_, count) => addDays(today, count))
    const earlier = Array.from({ length: 365 }, (_, count) => addDays(today, -1 - count))
    return [...later, ...earlier].map((day): Suggestion => [day, formatDate(day)])
  }, [today, formatDate])
  /** What people mostly look for: the field offers it while they type. */
  const suggestions: Record<ViewFilter['field'], Suggestion[]> = {
    status_id: [...statusesByName].map(([name, [status]]) => [status!.value ?? '', name]),
    priority: priorities.map(({ value }) => [value, describeTaskPriority(value, language, priorities).label]),
    assignee_emails: everybody.map(person => [person.email, personName(person)]),
    due_date: days,
  }
  const change = (at: number, patch: Partial<ViewFilter>) =>
    onChange(filters.map((filter, index) => (index === at ? { ...filter, ...patch } : filter)))

  return (
    <div className="grid justify-items-start gap-md">
      {filters.map(({ field, op, value }, at) => (
        // oxlint-disable-next-line react/no-array-index-key -- they have nothing else, and keep their order
        <fieldset key={at} className="view-filter" aria-label={fields[field]}>
          <Select value={field} onValueChange={next => change(at, { field: next as ViewFilter['field'] })}>
            <SelectTrigger aria-label={t('Field')}>
              <SelectValue />
            </SelectTrigger>
            <SelectContent>
              {VIEW_FILTER_FIELDS.map(each => (
                <SelectItem key={each} value={each}>
                  {fields[each]}
                </SelectItem>
              ))}
            </SelectContent>
          </Select>
          <Select value={op} onValueChange={next => change(at, { op: next as ViewFilter['op'] })}>
            <SelectTrigger aria-label={t('Condition')}>
              <SelectValue />
            </SelectTrigger>
            <SelectContent>
              {VIEW_FILTER_OPERATORS.map(each => (
                <SelectItem key={each} value={each}>
                  {operators[each]}
                </SelectItem>
              ))}
            </SelectContent>
          </Select>
          <FilterValue
            key={field}
            aria-label={t('Value')}
            placeholder={t('Value')}
            disabled={op === 'IS_NULL'}
            suggestions={suggestions[field]}
            value={op === 'IS_NULL' ? '' : [value].flat().join(', ')}
            onChange={known => change(at, { value: known })}
          />
          <RiridaIconButton label={t('Remove')} onClick={() => onChange(filters.filter((_, index) => index !== at))}>
            <RiridaTrash size={16} />
          </RiridaIconButton>
        </fieldset>
      ))}
      <Button
        type="button"
        variant="ghost"
        size="sm"
        onClick={() => onChange([...filters, { field: 'status_id', op: 'IN', value: [] }])}
      >
        <RiridaPlus size={16} />
        {t('Add Filter')}
      </Button>
    </div>
  )
}
