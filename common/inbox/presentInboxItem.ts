import type { RecordOf } from '#common/core/records.ts'
import type { Language } from '#common/core/text/language.ts'

/**
 * What a notification says, in the language that its reader has now. What somebody wrote themselves stays as it is. The title
 * names what it is about, the preview what has happened to it.
 */
export const presentInboxItem = (
  {
    title,
    message,
    words,
  }: Pick<RecordOf<'InboxItem'>, 'title' | 'message'> & Partial<Pick<RecordOf<'InboxItem'>, 'words'>>,
  language: Language,
) => ({ title: words?.title?.[language] ?? title, preview: words?.message?.[language] ?? message })
