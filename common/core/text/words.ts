import { fillSlots, type Value } from '#common/core/text/createText.ts'
import { type Language, pickLanguageText } from '#common/core/text/language.ts'

/** A text in all languages, for what is found by its name and brings its own. Numbered slots take values: "Move {0} to {1}". */
export type Words = readonly [english: string, persian: string, turkish: string]

export const sayWords = (words: Words, language: Language, ...values: readonly Value[]) =>
  fillSlots(pickLanguageText(language, ...words), values, language)
