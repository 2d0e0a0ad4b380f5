import { useLanguage } from '#client/core/text/useLanguage.ts'
import type { RunTranslations } from '#common/automations/runs/functions.ts'
import { pickLanguageText } from '#common/core/text/language.ts'

/** What the server has noted of runs, in the language of the reader. */
export function useSaid(translations: RunTranslations) {
  const { language } = useLanguage()
  return (text: string) => pickLanguageText(language, text, ...(translations[text] ?? []))
}
