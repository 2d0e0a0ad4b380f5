export type Language = 'en' | 'fa' | 'tr'

/** The text for this language, or the English one where there is no other. */
export function pickLanguageText(language: Language, english: string, persian?: string, turkish?: string) {
  return { en: english, fa: persian, tr: turkish }[language] || english
}
