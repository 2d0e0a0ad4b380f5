import { textIn } from '#client/crm/records/actions/copy.ts'
import { archiveRecordNow } from '#client/crm/records/shared/data.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { ToastAction } from '#client/ui/feedback/ToastAction.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** Puts a record into the archive, or takes it out again. Everybody sees it at once. */
export function archiveNow(record: RecordOf<'CrmRecord'>, archived: boolean): Promise<boolean> {
  const t = textIn()
  const { id, title } = record
  return attempt(() => archiveRecordNow({ record_id: id, archived }), {
    failed: t('“{0}” was not changed', title),
    done: archived
      ? {
          title: t('“{0}” was archived', title),
          action: <ToastAction onClick={() => void archiveNow(record, false)}>{t('Undo')}</ToastAction>,
        }
      : undefined,
  })
}
