import type { Language } from '#common/core/text/language.ts'
import { translationsOf } from '#server/core/text/defineCopy.ts'

/** What a refusal says, where it is kept or becomes an answer: otherwise whoever reads it finds their language. */
export function inLanguage(message: string, language: Language) {
  const [fa = message, tr = message] = translationsOf(message) ?? []
  return { en: message, fa, tr }[language]
}
