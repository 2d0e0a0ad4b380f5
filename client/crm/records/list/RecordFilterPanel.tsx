import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/records/list/copy.ts'
import { RecordFilterSelect } from '#client/crm/records/list/RecordFilterSelect.tsx'
import { useClosingNames } from '#client/crm/records/list/useClosingDays.ts'
import { CustomerField } from '#client/crm/records/shared/CustomerField.tsx'
import type { RecordPlace } from '#client/crm/records/shared/recordGroups.ts'
import { useCrmPeople } from '#client/crm/records/shared/useCrmPeople.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { SelectItem } from '#client/ui/kit/Select.tsx'
import { personName } from '#client/ui/people/personProfile.ts'
import { CLOSING_PERIODS, type RecordFilters, type RecordSearch } from '#common/crm/records/list/recordFilters.ts'
import { RECORD_PRIORITIES, recordStatusLabel } from '#common/crm/records/recordLabels.ts'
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
  const { language } = useLanguage()
  const { people, teams } = useCrmPeople()
  const closing = useClosingNames()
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
        {people.map(person => (
          <SelectItem key={person.email} value={person.email}>
            <bdi>{personName(person)}</bdi>
          </SelectItem>
        ))}
      </RecordFilterSelect>
      {teams.length > 0 && (
        <RecordFilterSelect title={t('Team')} {...set('team_id')}>
          {teams.map(({ id, name }) => (
            <SelectItem key={id} value={id}>
              <bdi>{name}</bdi>
            </SelectItem>
          ))}
        </RecordFilterSelect>
      )}
      {kind === 'DEAL' ? (
        <>
          <RecordFilterSelect title={t('Stage')} {...set('stage_id')}>
            {places.map(({ id, label }) => (
              <SelectItem key={id} value={id}>
                <bdi>{label}</bdi>
              </SelectItem>
            ))}
          </RecordFilterSelect>
          <RecordFilterSelect title={t('Expected close')} {...set('closing')}>
            {CLOSING_PERIODS.map(period => (
              <SelectItem key={period} value={period}>
                {closing[period]}
              </SelectItem>
            ))}
          </RecordFilterSelect>
        </>
      ) : (
        <RecordFilterSelect title={t('Status')} {...set('status')}>
          {places.map(({ id, label }) => (
            <SelectItem key={id} value={id}>
              {label}
            </SelectItem>
          ))}
        </RecordFilterSelect>
      )}
      {kind === 'TICKET' && (
        <RecordFilterSelect title={t('Priority')} {...set('priority')}>
          {RECORD_PRIORITIES.map(priority => (
            <SelectItem key={priority} value={priority}>
              {recordStatusLabel(priority, language)}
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
