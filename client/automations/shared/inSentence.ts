import type { Language } from '#common/core/text/language.ts'

/** A label as it reads within a sentence. "PDF" stays as it is. */
export const inSentence = (label: string, language: Language) =>
  language === 'en' && /^\p{Lu}\p{Ll}/u.test(label) ? label[0]!.toLowerCase() + label.slice(1) : label
