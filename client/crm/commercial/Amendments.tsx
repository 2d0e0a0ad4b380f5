import { Link } from 'react-router'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/crm/commercial/copy.ts'
import type { RecordOf } from '#common/core/records.ts'

/** The quotation that this one changes, and those that change it. */
export function Amendments({ record: { id, amends_id } }: { record: RecordOf<'CrmRecord'> }) {
  const t = useText()
  const { record: original } = useRecord('CrmRecord', amends_id)
  const { records } = useRecords('CrmRecord', { query: { amends_id: id }, projection: 'row', limit: 20 })
  return (
    <>
      {original && <Named words={t('Amendment of')} quotation={original} />}
      {records.map(each => (
        <Named key={each.id} words={t('Amended by')} quotation={each} />
      ))}
    </>
  )
}

function Named({ words, quotation }: { words: string; quotation: Pick<RecordOf<'CrmRecord'>, 'id' | 'title'> }) {
  return (
    <p className="flex gap-xs text-muted">
      {words}{' '}
      <Link
        dir="auto"
        className="truncate font-medium text-primary"
        to={createPageUrl('CRM', { section: 'quotes', record: quotation.id })}
      >
        {quotation.title}
      </Link>
    </p>
  )
}
