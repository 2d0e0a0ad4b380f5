import type { RecordList } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/exports/copy.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { personName } from '#client/ui/people/personProfile.ts'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'
import { Table, TableBody, TableCell, TableHead, TableHeader, TableRow } from '#client/ui/table/Table.tsx'
import { sayWords } from '#common/core/text/words.ts'
import { exportSourceNames } from '#common/crm/exports/records.ts'

/** Who has taken what out of the CRM, for those who configure it. */
export function MadeExports({ list }: { list: RecordList<'CrmExport'> }) {
  const t = useText()
  const { language } = useLanguage()
  const { decimal } = useCrmFormatters()
  const personOf = usePersonOf()
  const { records, isLoading, error, reload, hasMore, loadMore } = list
  return (
    <section aria-label={t('Exported files')} className="mt-2xl">
      <h2 className="mb-sm type-h3">{t('Exported files')}</h2>
      {!records.length && (isLoading || error) ? (
        <UnreadRecords error={error} reload={reload} />
      ) : records.length ? (
        <Table>
          <TableHeader>
            <TableRow>
              <TableHead>{t('When')}</TableHead>
              <TableHead>{t('Recipient')}</TableHead>
              <TableHead>{t('What')}</TableHead>
              <TableHead>{t('Rows')}</TableHead>
            </TableRow>
          </TableHeader>
          <TableBody>
            {records.map(({ id, created_date, recipient_email, source, name, row_count }) => (
              <TableRow key={id}>
                <TableCell>
                  <CrmTime value={created_date} />
                </TableCell>
                <TableCell>
                  <bdi>{personName(personOf(recipient_email))}</bdi>
                </TableCell>
                <TableCell>
                  <bdi>{name || sayWords(exportSourceNames[source], language)}</bdi>
                </TableCell>
                <TableCell>{decimal(String(row_count))}</TableCell>
              </TableRow>
            ))}
          </TableBody>
        </Table>
      ) : (
        <p className="text-muted">{t('Nobody has exported anything from the CRM yet.')}</p>
      )}
      {hasMore && (
        <Button variant="secondary" className="mt-md" onClick={loadMore}>
          {t('More')}
        </Button>
      )}
    </section>
  )
}
