import type { RecordOf } from '#common/core/records.ts'
import { isolateForeign } from '#common/core/text/createText.ts'
import { type Language, pickLanguageText } from '#common/core/text/language.ts'
import { shorten, withoutIsolates } from '#common/core/text/plainText.ts'
import { takePart, type TextPart } from '#common/core/text/textPart.ts'
import { mediaAlone, sayMedia } from '#common/files/mediaAlone.ts'

/**
 * Stands in a sentence for what somebody wrote: `textIn(language)('{0} commented: {1}', name, QUOTE)`. Nobody keeps a copy of
 * that. Whoever reads the sentence reads those words as they are by then.
 */
export const QUOTE = '\ufffc'

export type Quotable = Partial<
  Pick<RecordOf<'Task'>, 'title'> & Pick<RecordOf<'ChatMessage'>, 'body_text' | 'file_names' | 'attachments'>
>

/** What a conversation is called for whoever is told of it: nobody knows the names of most visitors, and not everybody sees their numbers. */
export const nameConversation = (
  { label, phone }: Partial<Pick<RecordOf<'CrmConversation'>, 'label' | 'phone'>>,
  language: Language,
) => label || phone || pickLanguageText(language, 'A visitor', 'یک بازدیدکننده', 'Bir ziyaretçi')

/** Puts what a message, a comment or a task says into a sentence that quotes it. */
export function fillQuote(
  sentence: string,
  { title, body_text = '', file_names, attachments }: Quotable,
  language: Language,
  part?: TextPart | null,
) {
  const media = mediaAlone({ body_text, attachments })
  const text = media ? sayMedia(media, language) : body_text
  const said = title || takePart(body_text, part) || text || file_names?.join(', ') || ''
  const words = shorten(withoutIsolates(said), 300)
  return sentence === QUOTE ? words : sentence.replace(QUOTE, () => isolateForeign(words, language))
}
