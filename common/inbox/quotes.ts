import type { RecordOf } from '#common/core/records.ts'
import { isolateForeign } from '#common/core/text/createText.ts'
import type { Language } from '#common/core/text/language.ts'
import { shorten, withoutIsolates } from '#common/core/text/plainText.ts'
import { takePart, type TextPart } from '#common/core/text/textPart.ts'

/**
 * Stands in a sentence for what somebody wrote: `textIn(language)('{0} commented: {1}', name, QUOTE)`. Nobody keeps a copy of
 * that. Whoever reads the sentence reads those words as they are by then.
 */
export const QUOTE = '\ufffc'

export type Quotable = Partial<
  Pick<RecordOf<'Task'>, 'title'> & Pick<RecordOf<'ChatMessage'>, 'body_text' | 'file_names'>
>

/** Puts what a message, a comment or a task says into a sentence that quotes it. */
export function fillQuote(
  sentence: string,
  { title, body_text = '', file_names }: Quotable,
  language: Language,
  part?: TextPart | null,
) {
  const said = title || takePart(body_text, part) || body_text || file_names?.join(', ') || ''
  const words = shorten(withoutIsolates(said), 300)
  return sentence === QUOTE ? words : sentence.replace(QUOTE, () => isolateForeign(words, language))
}
