import type { Language } from '#common/core/text/language.ts'

/** A label within a sentence: "Task completed" becomes "task completed", and "AI" stays. */
export const toPhrase = (label: string, language: Language) =>
  /^\p{Lu}(\p{Ll}|\s)/u.test(label) ? label[0]!.toLocaleLowerCase(language) + label.slice(1) : label
