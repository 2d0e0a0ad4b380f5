import { useText } from '#client/crm/records/list/copy.ts'
import { CustomerField } from '#client/crm/records/shared/fields/CustomerField.tsx'
import { RecordFilterFields } from '#client/crm/records/shared/filters/RecordFilterFields.tsx'
import type { RecordPlace } from '#client/crm/records/shared/recordGroups.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import type { RecordFilters, RecordSearch } from '#common/crm/records/list/recordFilters.ts'
import type { CrmRecordKind } from '#common/crm/records/records.ts'

interface RecordFilterPanelProps {
  kind: CrmRecordKind
  places: readonly RecordPlace[]
  filters: RecordFilters
  onChange: (filters: RecordFilters) => void
  search: RecordSearch
  onSearch: (search: RecordSearch) => void
}

/** All by which the records of a kind can be narrowed. Pipelines and queues are chosen above the list. */
export function RecordFilterPanel({ search, onSearch, ...fields }: RecordFilterPanelProps) {
  const t = useText()
  const { filters, onChange } = fields
  return (
    <div className="record-filters">
      <CustomerField
        value={search.customer_id ?? ''}
        onChange={id => onSearch({ ...search, customer_id: id || undefined })}
        none={t('All')}
      />
      <RecordFilterFields {...fields} />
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
