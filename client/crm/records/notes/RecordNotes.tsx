import { useRecords } from '#client/core/data/useRecords.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useText } from '#client/crm/records/notes/copy.ts'
import { PrivateNote } from '#client/crm/records/shared/PrivateNote.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** What the people of a record note for each other. The newest stands first. */
export function RecordNotes({ record }: { record: RecordOf<'CrmRecord'> }) {
  const t = useText()
  const { records, isLoading, error, hasMore, loadMore, reload } = useRecords('CrmNote', {
    query: { record_id: record.id },
    limit: 30,
  })
  return (
    <section className="crm-timeline" aria-label={t('Private notes')}>
      <ErrorNotice error={error} onRetry={reload} />
      {!records.length && !error && (isLoading ? <WaitingRows className="h-row" /> : <p>{t('No notes yet.')}</p>)}
      {records.map(note => (
        <PrivateNote key={note.id} note={note} time={<CrmTime value={note.created_date} />} />
      ))}
      {hasMore && (
        <Button variant="ghost" size="sm" busy={isLoading} onClick={loadMore}>
          {t('Load more')}
        </Button>
      )}
    </section>
  )
}
