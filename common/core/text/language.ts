export const languages = ['en', 'fa', 'tr'] as const
export type Language = (typeof languages)[number]

/** As whoever speaks it calls it. */
export const languageNames: Record<Language, string> = { en: 'English', fa: 'فارسی', tr: 'Türkçe' }

/** "FA", "fa-IR" and "fa_IR" are Persian. What names no language of the product gives the other answer. */
export function normalizeLanguage<Otherwise = Language>(value: unknown, otherwise: Otherwise): Language | Otherwise {
  const name = typeof value === 'string' ? value.trim().toLowerCase().split(/[-_]/, 1)[0] : ''
  return languages.find(language => language === name) ?? otherwise
}

export const directionOf = (language: Language) => (language === 'fa' ? 'rtl' : 'ltr')

/** The text for this language, or the English one where there is no other. */
export function pickLanguageText(language: Language, english: string, persian?: string, turkish?: string) {
  return { en: english, fa: persian, tr: turkish }[language] || english
}
