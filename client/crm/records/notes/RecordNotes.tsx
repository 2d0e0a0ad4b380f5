import type { KeyboardEvent, SubmitEvent } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useText } from '#client/crm/records/notes/copy.ts'
import { ClosedNotice } from '#client/crm/records/shared/ClosedNotice.tsx'
import { addRecordNote } from '#client/crm/records/shared/data.ts'
import { PrivateNote } from '#client/crm/records/shared/PrivateNote.tsx'
import { useRecordLevel } from '#client/crm/records/shared/useRecordLevel.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import { GovernanceStatus } from '#client/ui/requests/GovernanceStatus.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import type { RecordOf } from '#common/core/records.ts'

/** What the people of a record note for each other. The newest stands first. */
export function RecordNotes({ record }: { record: RecordOf<'CrmRecord'> }) {
  const t = useText()
  const { canEdit } = useRecordLevel(record)
  const { records, isLoading, error, hasMore, loadMore, reload } = useRecords('CrmNote', {
    query: { record_id: record.id },
    limit: 30,
  })
  return (
    <section className="crm-timeline" aria-label={t('Private notes')}>
      <NoteComposer record={record} canEdit={canEdit} />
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

/** Keeps what somebody has begun to write, also when they leave the page, the connection breaks or others archive the record. */
function NoteComposer({ record, canEdit }: { record: RecordOf<'CrmRecord'>; canEdit: boolean }) {
  const t = useText()
  const { id, title } = record
  const draft = useCrmDraft('CRM_NOTE', { body: '' }, id)
  const body = draft.fields.body.trim()
  if (!canEdit && !body) return null
  const save = () => body && !draft.isLocked && void draft.run(addRecordNote, { record_id: id, body }, title)
  const saveWithKeys = (event: KeyboardEvent) => {
    if (event.key !== 'Enter' || !(event.ctrlKey || event.metaKey)) return
    event.preventDefault()
    save()
  }
  return (
    <form
      className="flex flex-col gap-sm"
      onSubmit={(event: SubmitEvent) => {
        event.preventDefault()
        save()
      }}
    >
      <Textarea
        dir="auto"
        rows={body ? 4 : 2}
        maxLength={20_000}
        aria-label={t('Write a private note…')}
        placeholder={t('Write a private note…')}
        disabled={draft.isLocked}
        value={draft.fields.body}
        onChange={event => draft.update('body', event.target.value)}
        onKeyDown={saveWithKeys}
      />
      {body && <ClosedNotice record={record} />}
      <GovernanceStatus write={draft} />
      {body && !draft.request.open && (
        <Button size="sm" className="self-end" busy={draft.request.isSending}>
          {t('Save note')}
        </Button>
      )}
    </form>
  )
}
