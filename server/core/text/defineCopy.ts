import { createCatalogue } from '#common/core/text/createCatalogue.ts'
import { type Copy, createText } from '#common/core/text/createText.ts'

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
