import { platformAdmin } from '#client/console/data.ts'
import { useText } from '#client/console/operations/copy.ts'
import { useSaid } from '#client/console/operations/useSaid.ts'
import { SearchableTable } from '#client/console/shared/SearchableTable.tsx'
import { useDates } from '#client/core/text/useDates.ts'
import { TableCell, TableRow } from '#client/ui/table/Table.tsx'

/** What those who run the platform have done. Nobody can change it. */
export function AuditLog() {
  const t = useText()
  const read = useSaid()
  const { formatDate } = useDates()
  return (
    <SearchableTable
      searchLabel={t('Search the log')}
      emptyText={t('Nobody has done anything here yet')}
      columns={[t('What happened'), t('Who'), t('When')]}
      load={platformAdmin.getAudit}
    >
      {({ id, summary, actorEmail, createdAt, ...details }) => (
        <TableRow key={id}>
          <TableCell>
            <details>
              <summary className="cursor-pointer">{read(summary)}</summary>
              <pre dir="ltr" aria-label={t('Details')} className="overflow-x-auto py-sm type-caption">
                {JSON.stringify({ id, actor: actorEmail, at: createdAt, ...details }, null, 2)}
              </pre>
            </details>
          </TableCell>
          <TableCell>
            <bdi dir="ltr">{actorEmail}</bdi>
          </TableCell>
          <TableCell>{formatDate(createdAt, { dateStyle: 'medium', timeStyle: 'short' })}</TableCell>
        </TableRow>
      )}
    </SearchableTable>
  )
}
