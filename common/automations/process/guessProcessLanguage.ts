/*
 * Tells Persian, Turkish and English apart by script and telltale words, tried in that order.
 */
import type { Language } from '#common/core/text/language.ts'

const turkish =
  /[ğışİĞŞ]|(?<!\p{L})(satın|satin|talep|onay|formu|formlar|süreç|sureci|görev|gorev|için|icin|veya|oluştur|bir|ve)(?!\p{L})/iu

/** In which language somebody has written. */
export function guessProcessLanguage(text: string, fallback: Language = 'en'): Language {
  const told = text.split(/\s+/).filter(word => !word.includes('@'))
  const words = told.flatMap(word => word.replace(/https?:\/\/.*/i, '').match(/\p{L}+/gu) ?? [])
  const arabic = words.filter(word => /\p{Script=Arabic}/u.test(word)).length
  // A third of the words is enough, as Persian texts often mix in Latin names: 4 of 12 pass, 3 of
  // 12 don't.
  if (arabic && arabic * 3 >= words.length) return 'fa'
  if (turkish.test(text)) return 'tr'
  return words.length ? 'en' : fallback
}
