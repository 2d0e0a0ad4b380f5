import { useRecords } from '#client/core/data/useRecords.ts'
import { useFields, useRetiredFields } from '#client/crm/records/shared/fields/useFields.ts'
import { useFieldWords } from '#client/crm/records/shared/fields/useFieldWords.ts'
import { useFilterOptions } from '#client/crm/records/shared/fields/useFilterOptions.ts'
import { useText } from '#client/crm/records/shared/filters/copy.ts'
import { RecordFilterSelect } from '#client/crm/records/shared/filters/RecordFilterSelect.tsx'
import { useClosingNames } from '#client/crm/records/shared/filters/useClosingDays.ts'
import type { RecordPlace } from '#client/crm/records/shared/recordGroups.ts'
import { useCrmPeople } from '#client/crm/records/shared/useCrmPeople.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { SelectItem } from '#client/ui/kit/Select.tsx'
import { personName } from '#client/ui/people/personProfile.ts'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'
import { markOf } from '#common/crm/properties/ownField.ts'
import type { CrmField } from '#common/crm/records/fields.ts'
import { CLOSING_PERIODS, type RecordFilters } from '#common/crm/records/list/recordFilters.ts'
import type { CrmRecordKind } from '#common/crm/records/records.ts'

interface RecordFilterFieldsProps {
  kind: CrmRecordKind
  /** The stages or statuses to choose from. */
  places: readonly Pick<RecordPlace, 'id' | 'label'>[]
  filters: RecordFilters
  onChange: (filters: RecordFilters) => void
  /** Asks also for what people choose above a list, such as the pipeline. */
  isWhole?: boolean
}

/** By what the records of a kind can be narrowed, one field below the other. */
export function RecordFilterFields({ kind, places, filters, onChange, isWhole }: RecordFilterFieldsProps) {
  const t = useText()
  const { people } = useCrmPeople()
  const owners = useRecords('CrmRecord', { query: { kind }, countBy: 'owner_email', projection: 'row', limit: 1 })
  const personOf = usePersonOf()
  // Somebody who has left may still have some.
  const left = Object.keys(owners.counts ?? {}).filter(owner => owner && !people.some(({ email }) => email === owner))
  const { titleOf, textOf } = useFieldWords()
  const optionsOf = useFilterOptions('RECORD')
  // What a segment asks for goes on standing there until somebody takes it out.
  const retired = useRetiredFields('RECORD').filter(({ name }) => isWhole && filters[name as keyof RecordFilters])
  const known = [...useFields(kind), ...retired]
  // That of a deal follows from its stage.
  const isOutcome = ({ name }: CrmField) => kind === 'DEAL' && name === 'status'
  const isPlace = (field: CrmField) => field.name === 'stage_id' || (field.name === 'status' && !isOutcome(field))
  const isAbove = (field: CrmField) => field.type === 'pipeline' || field.type === 'queue' || isOutcome(field)
  const fields = known
    .filter(field => field.uses.includes('filter') && (isAbove(field) ? isWhole : !field.partOf))
    // Which stages there are, the pipeline says.
    .toSorted((one, other) => Number(other.type === 'pipeline') - Number(one.type === 'pipeline'))
  const closes = known.find(({ name }) => name === 'expected_close')
  const closing = useClosingNames()
  const set = <Name extends keyof RecordFilters>(name: Name) => ({
    value: filters[name] as string | undefined,
    onChange: (value: string | undefined) =>
      // A stage belongs to its pipeline.
      onChange({ ...filters, ...(name === 'pipeline_id' && { stage_id: undefined }), [name]: value }),
  })
  return (
    <>
      <RecordFilterSelect title={t('Owner')} {...set('owner')}>
        <SelectItem value="ME">{t('Me')}</SelectItem>
        {[...people, ...left.map(email => personOf(email))].map(person => (
          <SelectItem key={person.email} value={person.email}>
            <bdi>{personName(person)}</bdi>
          </SelectItem>
        ))}
      </RecordFilterSelect>
      {fields.map(field => {
        const options = isPlace(field) ? places.map(({ id, label }) => [id, label] as const) : optionsOf(field)
        const values = options.map(([value, label]) => [field.own ? markOf(field, value) : value, label] as const)
        const choice = set(field.name as keyof RecordFilters)
        const isGone = isWhole && !!choice.value && !values.some(([value]) => value === choice.value)
        return (
          (options.length > 0 || isGone) && (
            <RecordFilterSelect
              key={field.name}
              title={isOutcome(field) ? t('Deal outcome') : titleOf(field)}
              {...choice}
            >
              {values.map(([value, label]) => (
                <SelectItem key={value} value={value}>
                  <bdi>{label}</bdi>
                </SelectItem>
              ))}
              {isGone && (
                <SelectItem value={choice.value!}>
                  {t('Archived configuration')} <bdi>{textOf(field, choice.value)}</bdi>
                </SelectItem>
              )}
            </RecordFilterSelect>
          )
        )
      })}
      {closes && (
        <RecordFilterSelect title={titleOf(closes)} {...set('closing')}>
          {CLOSING_PERIODS.map(period => (
            <SelectItem key={period} value={period}>
              {closing[period]}
            </SelectItem>
          ))}
        </RecordFilterSelect>
      )}
      <Checkbox
        checked={!!filters.archived}
        onCheckedChange={isChosen => onChange({ ...filters, archived: isChosen || undefined })}
      >
        {t('Archived')}
      </Checkbox>
    </>
  )
}
