import { useCallback } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/email/actions/copy.ts'
import { nameOfFolder } from '#client/email/actions/nameOfFolder.ts'
import type { RecordOf } from '#common/core/records.ts'

/** What was done on the mail server, in a few words. */
export function useOperationText() {
  const t = useText()
  const { language } = useLanguage()
  return useCallback(
    ({ kind, path, formerPath, seen }: RecordOf<'MailboxOperation'>) => {
      const name = nameOfFolder({ name: path ?? '' }, language)
      const marked = seen ? t('Marked as read') : t('Marked as unread')
      return {
        SET_SEEN: marked,
        SET_SUBMITTED_SEEN: marked,
        MOVE_SOURCE: t('Moved to {0}', name),
        MOVE_SUBMITTED: t('Moved to {0}', name),
        COPY_SOURCE: t('Copied to {0}', name),
        COPY_SUBMITTED: t('Copied to {0}', name),
        APPEND_SENT: t('Copied to {0}', name),
        CREATE_FOLDER: t('New folder {0}', name),
        RENAME_FOLDER: t('{0} renamed to {1}', formerPath ?? '', name),
      }[kind]
    },
    [t, language],
  )
}
