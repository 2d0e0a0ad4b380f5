import { foldLetters, lineUp, partsOf, wordsOf } from '#common/core/words.ts'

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

/** So much of a long text is marked, which takes far longer than to see where the words stand. */
const WINDOW = 1000

/** Where the part of a text begins in which one of these words stands: the part before may end within it. */
function findWindow(text: string, search: string) {
  const wanted = partsOf(search).flat()
  let start = 0
  while (start + WINDOW < text.length) {
    const line = lineUp(wordsOf(text.slice(start, start + WINDOW)))
    if (wanted.some(part => line.includes(part))) break
    const middle = start + WINDOW / 2
    const space = text.lastIndexOf(' ', middle)
    start = space > start ? space : middle
  }
  return start
}

/** The passage of a long text where the first of these words stands, or nothing if none does. */
export function excerptAround(text: string, search: string, length = 120) {
  const line = text.replace(/\s+/g, ' ').trim()
  const start = findWindow(line, search)
  const parts = markWords(line.slice(start, start + WINDOW + length), search)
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
