import { Link } from 'react-router'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/crm/commercial/copy.ts'

/** The quotations that change an accepted one. */
export function Amendments({ id }: { id: string }) {
  const t = useText()
  const { records } = useRecords('CrmRecord', { query: { amends_id: id }, projection: 'row', limit: 20 })
  return records.map(amendment => (
    <p key={amendment.id} className="flex gap-xs text-muted">
      {t('Amended by')}{' '}
      <Link
        dir="auto"
        className="truncate font-medium text-primary"
        to={createPageUrl('CRM', { section: 'quotes', record: amendment.id })}
      >
        {amendment.title}
      </Link>
    </p>
  ))
}
