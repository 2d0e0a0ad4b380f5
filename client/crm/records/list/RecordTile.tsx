import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useCrmPage } from '#client/crm/foundation/shared/crmPage.ts'
import { RecordCard } from '#client/crm/records/list/RecordCard.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** A record as a card that opens it. */
export function RecordTile({ record }: { record: RecordOf<'CrmRecord'> }) {
  const { section } = useCrmPage()
  return (
    <div className="board-card">
      <Link to={createPageUrl('CRM', { section, record: record.id })}>
        <RecordCard record={record} />
      </Link>
    </div>
  )
}
