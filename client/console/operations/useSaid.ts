import { useLanguage } from '#client/core/text/useLanguage.ts'
import type { Said } from '#common/console/functions.ts'
import { pickLanguageText } from '#common/core/text/language.ts'

/** Reads what the server says in the person's language. */
export function useSaid() {
  const { language } = useLanguage()
  return ({ text, translations = ['', ''] }: Said) => pickLanguageText(language, text, ...translations)
}
