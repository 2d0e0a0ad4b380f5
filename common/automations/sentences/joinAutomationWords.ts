import type { Language } from '#common/core/text/language.ts'

const words = {
  en: { and: ' and ', or: ' or ' },
  fa: { and: ' و ', or: ' یا ' },
  tr: { and: ' ve ', or: ' veya ' },
}

/** "Ada, Bea" as people say it: "Ada and Bea". What is empty is left out. */
export const joinAutomationWords = (parts: readonly string[], language: Language, mode: 'and' | 'or' = 'and') =>
  parts.filter(Boolean).join(words[language][mode])
