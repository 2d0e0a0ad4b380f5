import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/records/list/copy.ts'
import { useCustomerName } from '#client/crm/records/shared/customerNames.ts'
import { useFields } from '#client/crm/records/shared/fields/useFields.ts'
import { useFieldWords } from '#client/crm/records/shared/fields/useFieldWords.ts'
import { useClosingNames } from '#client/crm/records/shared/filters/useClosingDays.ts'
import type { RecordPlace } from '#client/crm/records/shared/recordGroups.ts'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { findProfiles, personName } from '#client/ui/people/personProfile.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { readMark } from '#common/crm/properties/ownField.ts'
import type { CrmField } from '#common/crm/records/fields.ts'
import type { RecordFilters, RecordSearch } from '#common/crm/records/list/recordFilters.ts'
import type { CrmRecordKind } from '#common/crm/records/records.ts'

interface RecordLimitsProps {
  kind: CrmRecordKind
  places: readonly RecordPlace[]
  filters: RecordFilters
  onFilters: (filters: RecordFilters) => void
  search: RecordSearch
  onSearch: (search: RecordSearch) => void
}

/** By what a list is narrowed that nothing above it says: whoever has come from a chart sees why others are missing. */
export function RecordLimits({ kind, places, filters, onFilters, search, onSearch }: RecordLimitsProps) {
  const t = useText()
  const { everybody } = useMemberDirectory()
  const closingNames = useClosingNames()
  const { dateOnly } = useCrmFormatters()
  const { owner, closing, archived } = filters
  const { customer_id, days, counted } = search

  const isTab = closing ? closing === 'OVERDUE' && !owner : owner === 'ME'
  const ownerName = owner && (owner === 'ME' ? t('Me') : personName(findProfiles(everybody, [owner])[0]!))
  const short = { day: 'numeric', month: 'short' } as const
  const without = (name: keyof RecordFilters) => () => onFilters({ ...filters, [name]: undefined })
  const limits: [title: string, value: string | undefined | false, remove: () => void][] = [
    [t('Owner'), !isTab && ownerName, without('owner')],
    [t('Expected close'), !isTab && closing && closingNames[closing], without('closing')],
    [t('Archive'), archived && t('Archived'), without('archived')],
    [t('Archive'), counted && !archived && t('With won deals'), () => onSearch({ ...search, counted: undefined })],
    [
      days?.dateField === 'expected_close' ? t('Expected close') : t('Created'),
      days && [days.from, days.until].map(day => (day ? dateOnly(day, short) : '…')).join(' – '),
      () => onSearch({ ...search, days: undefined }),
    ],
  ]
  const shown = limits.filter(([, value]) => value)
  // Pipelines and queues are named above the list.
  const fields = useFields(kind).filter(
    ({ name, type }) => filters[name as keyof RecordFilters] && type !== 'pipeline' && type !== 'queue',
  )
  if (!shown.length && !fields.length && !customer_id) return null
  return (
    <div className="record-limits">
      {customer_id && <CustomerLimit id={customer_id} remove={() => onSearch({ ...search, customer_id: undefined })} />}
      {fields.map(field => {
        const name = field.name as keyof RecordFilters
        const value = field.own ? (readMark(String(filters[name])).option ?? '') : String(filters[name])
        const place = places.find(({ id }) => id === value)?.label
        return <FieldLimit key={name} field={field} value={value} place={place} remove={without(name)} />
      })}
      {shown.map(([title, value, remove]) => (
        <Limit key={title} title={title} value={String(value)} remove={remove} />
      ))}
    </div>
  )
}

interface FieldLimitProps {
  field: CrmField
  value: string
  /** What its stage is called, with the pipeline if there are several. */
  place?: string
  remove: () => void
}

function FieldLimit({ field, value, place, remove }: FieldLimitProps) {
  const { titleOf, textOf } = useFieldWords()
  return <Limit title={titleOf(field)} value={place || textOf(field, value) || '…'} remove={remove} />
}

function CustomerLimit({ id, remove }: { id: string; remove: () => void }) {
  const t = useText()
  return <Limit title={t('Customer')} value={useCustomerName(id) || '…'} remove={remove} />
}

function Limit({ title, value, remove }: { title: string; value: string; remove: () => void }) {
  const t = useText()
  return (
    <Chip aria-label={t('Remove filter: {0}', `${title}: ${value}`)} onClick={remove}>
      <span>
        {title}: <b>{value}</b>
      </span>
      <RiridaClose />
    </Chip>
  )
}
