import { createCatalogue } from '#common/core/text/createCatalogue.ts'
import { type Copy, createText } from '#common/core/text/createText.ts'
import type { Language } from '#common/core/text/language.ts'

const catalogue = createCatalogue()

/**
 * What the server's English texts say in Persian and Turkish. They stand in a `copy.ts` beside the code:
 *
 *     export const textIn = defineCopy({
 *       'A file can have up to {0} MB.': ['هر پرونده می‌تواند تا {0} مگابایت باشد.', 'Bir dosya en çok {0} MB olabilir.'],
 *     })
 *
 * A refusal just says its English text, with the values in place, and whoever reads it reads their language. A mail
 * asks `textIn(person.language)`.
 */
export function defineCopy<const Texts extends Copy>(copy: Texts) {
  catalogue.add(copy)
  return createText(copy)
}

export const translationsOf = catalogue.findFilled

/** What a refusal says to somebody who reads it later, in their language. */
export function localize(english: string, language: Language) {
  const [fa = english, tr = english] = translationsOf(english) ?? []
  return { en: english, fa, tr }[language]
}
