import type { KeyboardEvent, SubmitEvent } from 'react'
import { useText } from '#client/crm/records/notes/copy.ts'
import { ClosedNotice } from '#client/crm/records/shared/ClosedNotice.tsx'
import { addRecordNote } from '#client/crm/records/shared/data.ts'
import { useRecordLevel } from '#client/crm/records/shared/useRecordLevel.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { GovernanceStatus } from '#client/ui/requests/GovernanceStatus.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Takes a private note on a record. It keeps what somebody has begun to write, also when they leave the page, the connection breaks or others archive the record. */
export function NoteComposer({ record }: { record: RecordOf<'CrmRecord'> }) {
  const t = useText()
  const { canEdit } = useRecordLevel(record)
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
      className="crm-note-field"
      onSubmit={(event: SubmitEvent) => {
        event.preventDefault()
        save()
      }}
    >
      <Textarea
        dir="auto"
        rows={body ? 4 : 1}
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
