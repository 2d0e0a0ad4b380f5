import type { RecordOf } from '#common/core/records.ts'
import type { Language } from '#common/core/text/language.ts'
import { sayMedia } from '#common/files/mediaAlone.ts'

/** What was written last in a conversation, or sent without a word. */
export const lastWordsOf = (
  { last_media, last_message_preview }: Partial<Pick<RecordOf<'ChatChannel'>, 'last_media' | 'last_message_preview'>>,
  language: Language,
) => (last_media ? sayMedia(last_media, language) : last_message_preview)
