export type TextDirection = 'rtl' | 'ltr'

const letter = /\p{L}/u
const rightToLeft = /[\u0590-\u08ff\ufb1d-\ufdff\ufe70-\ufeff\u{10800}-\u{10fff}\u{1e800}-\u{1eeff}]/u

/** Which way a text runs, by its first letter. Nothing, if it has none. */
export function letterDirection(text: string): TextDirection | undefined {
  const first = letter.exec(text)
  return first ? (rightToLeft.test(first[0]) ? 'rtl' : 'ltr') : undefined
}
