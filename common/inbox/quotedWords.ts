import type { RecordOf } from '#common/core/records.ts'
import { shorten } from '#common/core/text/plainText.ts'

type Quotable = Partial<Pick<RecordOf<'Task'>, 'title'> & Pick<RecordOf<'ChatMessage'>, 'body_text' | 'file_names'>>

/** What notifications show of a message, a comment or a task. */
export const quotedWords = ({ title, body_text, file_names }: Quotable) =>
  shorten(title || body_text || file_names?.join(', ') || '', 300)
