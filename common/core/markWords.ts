import { foldLetters, partsOf } from '#common/core/words.ts'

export interface Part {
  text: string
  /** It is what somebody searches for. */
  isMatch: boolean
}

function plainLetter(letter: string) {
  const folded = foldLetters(letter)
  return /^[\p{L}\p{N}]*$/u.test(folded) ? folded : ' '
}

/** Splits a text where the words stand that somebody searches for, in whichever way they were typed. */
export function markWords(text: string, search: string): Part[] {
  let line = ' ' // as `lineUp` makes it
  const origins = [0] // where each of its letters stands in the text
  const known = new Map<string, string>() // a text has few letters, and each of them often
  let at = 0
  for (const letter of `${text} `) {
    const plain = known.get(letter) ?? plainLetter(letter)
    known.set(letter, plain)
    if (plain !== ' ' || !line.endsWith(' ')) {
      for (let i = 0; i < plain.length; i++) origins.push(at)
      line += plain
    }
    at += letter.length
  }
  origins.push(text.length)

  const isMarked = new Set<number>()
  for (const part of partsOf(search).flat()) {
    const [before, after] = [part.length - part.trimStart().length, part.length - part.trimEnd().length]
    for (let found = line.indexOf(part); found >= 0; found = line.indexOf(part, found + 1))
      for (let i = origins[found + before]!; i < origins[found + part.length - after]!; i++) isMarked.add(i)
  }

  const parts: Part[] = []
  for (let start = 0, end = 1; end <= text.length; end++) {
    if (end < text.length && isMarked.has(end) === isMarked.has(start)) continue
    parts.push({ text: text.slice(start, end), isMatch: isMarked.has(start) })
    start = end
  }
  return parts
}

/** The passage of a long text where the first of these words stands, or nothing if none does. */
export function excerptAround(text: string, search: string, length = 120) {
  const parts = markWords(text.replace(/\s+/g, ' ').trim(), search)
  const first = parts.findIndex(({ isMatch }) => isMatch)
  if (first < 0) return
  const before = parts
    .slice(0, first)
    .map(part => part.text)
    .join('')
  const rest = parts
    .slice(first)
    .map(part => part.text)
    .join('')
  const lead = before.length > length / 3 ? `…${before.slice(-length / 3).replace(/^\S*\s/, '')}` : before
  const room = length - lead.length
  return lead + (rest.length > room ? `${rest.slice(0, room).replace(/\s\S*$/, '')}…` : rest)
}
