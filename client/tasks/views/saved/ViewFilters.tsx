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
import {
  filterTexts,
  splitFilter,
  VIEW_FILTER_FIELDS,
  VIEW_FILTER_OPERATORS,
  type ViewFilter,
} from '#common/tasks/views/savedViews.ts'

type Suggestion = [value: string, name: string]

/** All that is called so: two lists can have a status of one name with different values. */
function valuesOf(typed: string, suggestions: readonly Suggestion[]) {
  const folded = foldLetters(typed.trim())
  return suggestions.flatMap(([value, name]) => (foldLetters(name) === folded ? value : []))
}

/** The values of the names that somebody has typed between commas. One name alone may hold a comma. */
function namesToValues(typed: string, suggestions: readonly Suggestion[]) {
  const whole = valuesOf(typed, suggestions)
  if (whole.length) return whole
  return splitFilter(typed).flatMap(part => {
    const values = valuesOf(part, suggestions)
    return values.length ? values : part
  })
}

/** What values are called, as far as that leads back to the same ones. */
function valuesToNames(values: readonly string[], suggestions: readonly Suggestion[]) {
  const isThere = (value: string) => values.includes(value)
  const names = values.map(value => {
    const name = suggestions.find(([known]) => known === value)?.[1] ?? value
    const meant = namesToValues(name, suggestions)
    return meant.includes(value) && meant.every(isThere) ? name : value
  })
  const shown = [...new Set(names)].join(', ')
  const meant = new Set(namesToValues(shown, suggestions))
  return meant.size === new Set(values).size && values.every(value => meant.has(value)) ? shown : values.join(', ')
}

interface FilterValueProps extends Omit<ComponentProps<typeof Input>, 'value' | 'onChange'> {
  value: readonly string[]
  suggestions: readonly Suggestion[]
  onChange: (value: string[]) => void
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
        {[...new Set(suggestions.map(([, name]) => name))].map(name => (
          <option key={name} value={name}>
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
  // Places can call a status differently: what it is called here comes before what others call it, and is meant alone.
  const around = lists.filter(({ id, folder_id, space_id }) => [id, folder_id, space_id].includes(scope_id))
  const [here, everywhere] = [
    around.flatMap(({ id, space_id }) => placeOf({ list_id: id, space_id }).statuses),
    statuses,
  ].map(some => groupBy(some, status => localizedStatusLabel(status, language)))
  const statusesByName = [...here!, ...[...everywhere!].filter(([name]) => !here!.has(name))]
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
    status_id: statusesByName.flatMap(([name, alike]) =>
      [...new Set(alike.map(({ value }) => value ?? ''))].map((value): Suggestion => [value, name]),
    ),
    priority: priorities.map(({ value }) => [value, describeTaskPriority(value, language, priorities).label]),
    assignee_emails: everybody.map(person => [person.email, personName(person)]),
    due_date: days,
  }
  const change = (at: number, patch: Partial<ViewFilter>) =>
    onChange(filters.map((filter, index) => (index === at ? { ...filter, ...patch } : filter)))

  return (
    <div className="grid justify-items-start gap-md">
      {filters.map(({ field, op, ...filter }, at) => (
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
            value={op === 'IS_NULL' ? [] : filterTexts(filter)}
            onChange={value => change(at, { value })}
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
