import { useRecord } from '#client/core/data/useRecord.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/inbox/shared/copy.ts'
import type { RecordOf } from '#common/core/records.ts'
import { presentInboxItem } from '#common/inbox/presentInboxItem.ts'
import { quotedWords } from '#common/inbox/quotedWords.ts'

/** What a notification says, with the words that it quotes as they are now. */
export function useInboxWords(item: RecordOf<'InboxItem'>) {
  const t = useText()
  const { language } = useLanguage()
  const { quoted, source_workspace_id } = item
  const { record, isLoading, error } = useRecord(quoted?.entity as 'ChatMessage', quoted?.id, {
    workspaceId: source_workspace_id ?? '',
  })
  const words = presentInboxItem(item, language)
  if (!quoted) return words
  // Its line is there from the beginning.
  if (!record && (isLoading || error)) return { ...words, preview: '\u00a0' }
  if (!record || record.deleted_at) return { ...words, preview: t('It was deleted, or you may not see it any more.') }
  return { ...words, preview: quotedWords(record) }
}
