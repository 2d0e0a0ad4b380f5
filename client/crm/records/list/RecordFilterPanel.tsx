import { useRecords } from '#client/core/data/useRecords.ts'
import { useFieldAccess } from '#client/crm/foundation/shared/useClosedFields.ts'
import { useText } from '#client/crm/records/list/copy.ts'
import { RecordFilterSelect } from '#client/crm/records/list/RecordFilterSelect.tsx'
import { useClosingNames } from '#client/crm/records/list/useClosingDays.ts'
import { CustomerField } from '#client/crm/records/shared/fields/CustomerField.tsx'
import { useFields } from '#client/crm/records/shared/fields/useFields.ts'
import { useFieldWords } from '#client/crm/records/shared/fields/useFieldWords.ts'
import type { RecordPlace } from '#client/crm/records/shared/recordGroups.ts'
import { useCrmPeople } from '#client/crm/records/shared/useCrmPeople.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { SelectItem } from '#client/ui/kit/Select.tsx'
import { personName } from '#client/ui/people/personProfile.ts'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'
import { markOf } from '#common/crm/properties/ownField.ts'
import type { CrmField } from '#common/crm/records/fields.ts'
import { CLOSING_PERIODS, type RecordFilters, type RecordSearch } from '#common/crm/records/list/recordFilters.ts'
import type { CrmRecordKind } from '#common/crm/records/records.ts'

interface RecordFilterPanelProps {
  kind: CrmRecordKind
  places: readonly RecordPlace[]
  filters: RecordFilters
  onChange: (filters: RecordFilters) => void
  search: RecordSearch
  onSearch: (search: RecordSearch) => void
}

/** All by which the records of a kind can be narrowed. */
export function RecordFilterPanel(props: RecordFilterPanelProps) {
  const { kind, places, filters, onChange, search, onSearch } = props
  const t = useText()
  const { people } = useCrmPeople()
  const owners = useRecords('CrmRecord', { query: { kind }, countBy: 'owner_email', projection: 'row', limit: 1 })
  const personOf = usePersonOf()
  // Somebody who has left may still have some.
  const left = Object.keys(owners.counts ?? {}).filter(owner => owner && !people.some(({ email }) => email === owner))
  const { titleOf, optionsOf } = useFieldWords()
  // Pipelines and queues are chosen above the list.
  const fields = useFields(kind).filter(
    ({ uses, partOf, type }) => uses.includes('filter') && !partOf && type !== 'queue',
  )
  const isPlace = ({ name }: CrmField) => name === 'stage_id' || name === 'status'
  const closing = useClosingNames()
  const { isHidden } = useFieldAccess()
  const set = <Name extends keyof RecordFilters>(name: Name) => ({
    value: filters[name] as string | undefined,
    onChange: (value: string | undefined) => onChange({ ...filters, [name]: value }),
  })
  return (
    <div className="record-filters">
      <CustomerField
        value={search.customer_id ?? ''}
        onChange={id => onSearch({ ...search, customer_id: id || undefined })}
        none={t('All')}
      />
      <RecordFilterSelect title={t('Owner')} {...set('owner')}>
        <SelectItem value="ME">{t('Me')}</SelectItem>
        {[...people, ...left.map(personOf)].map(person => (
          <SelectItem key={person.email} value={person.email}>
            <bdi>{personName(person)}</bdi>
          </SelectItem>
        ))}
      </RecordFilterSelect>
      {fields.map(field => {
        const options = isPlace(field) ? places.map(({ id, label }) => [id, label] as const) : optionsOf(field)
        return (
          options.length > 0 && (
            <RecordFilterSelect key={field.name} title={titleOf(field)} {...set(field.name as keyof RecordFilters)}>
              {options.map(([value, label]) => (
                <SelectItem key={value} value={field.own ? markOf(field, value) : value}>
                  <bdi>{label}</bdi>
                </SelectItem>
              ))}
            </RecordFilterSelect>
          )
        )
      })}
      {kind === 'DEAL' && !isHidden('expected_close') && (
        <RecordFilterSelect title={t('Expected close')} {...set('closing')}>
          {CLOSING_PERIODS.map(period => (
            <SelectItem key={period} value={period}>
              {closing[period]}
            </SelectItem>
          ))}
        </RecordFilterSelect>
      )}
      <label className="flex items-center gap-sm">
        <Checkbox
          checked={!!filters.archived}
          onCheckedChange={isChosen => onChange({ ...filters, archived: isChosen || undefined })}
        />
        {t('Archived')}
      </label>
      <Button
        variant="ghost"
        onClick={() => {
          onChange({ pipeline_id: filters.pipeline_id, queue_id: filters.queue_id })
          onSearch({ text: search.text })
        }}
      >
        {t('Clear filters')}
      </Button>
    </div>
  )
}
