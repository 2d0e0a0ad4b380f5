/** Letters that look alike to a reader and are typed in several ways, beside those that Unicode itself knows of. */
const alike: Record<string, string> = { ي: 'ی', ى: 'ی', ك: 'ک', ة: 'ه', ە: 'ه', ı: 'i' }
const letters = new RegExp(`[${Object.keys(alike).join('')}]`, 'g')

/** So are most texts, and there can be thousands. */
const isPlain = /^[ -~]*$/

/** Makes the same of letters that are written in several ways: small ones without accents, and Latin digits. */
export function foldLetters(text: string) {
  if (isPlain.test(text)) return text.toLowerCase()
  return text
    .normalize('NFKD')
    .toLowerCase()
    .replace(/[\p{M}\p{Cf}ـ]/gu, '') // accents, vowel signs, joiners and the stroke that only makes a word longer
    .replace(letters, letter => alike[letter]!)
    .replace(/[٠-٩۰-۹]/g, digit => String(digit.charCodeAt(0) % 16))
}

/** The words of a text as a search compares them. */
export const wordsOf = (text: string) =>
  foldLetters(text)
    .split(/[^\p{L}\p{N}]+/u)
    .filter(Boolean)

/** Short words are looked for at the beginnings only, because they stand somewhere in nearly every text. */
export const isShort = (word: string) => word.length < 3

/** Whether every word that somebody looks for stands in one of these texts, or is a part of a word there. */
export const mentions = (texts: string[], search: string) => lookFor(search)(texts.flatMap(wordsOf))

/** The same for many texts, each in words as `wordsOf` gives them. */
export function lookFor(search: string) {
  const parts = wordsOf(search)
  return (words: readonly string[]) =>
    parts.every(part => words.some(word => (isShort(part) ? word.startsWith(part) : word.includes(part))))
}
