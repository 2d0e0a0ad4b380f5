/** A part of a text that was understood, from one letter to another. */
export interface Found {
  from: number
  to: number
  /** Counts at the ends of a text, or beside others: elsewhere it means something else, as in "the Monday meeting". */
  isLoose?: boolean
  /** Counts beside others only. */
  needsCompany?: boolean
}

const isWord = /[\p{L}\p{N}]/u

/** Of all that was found in a text, in its order, what counts. */
export function understood<Each extends Found>(text: string, found: readonly Each[]): Each[] {
  let rest = text
  for (const { from, to } of found) rest = rest.slice(0, from) + ' '.repeat(to - from) + rest.slice(to)
  const left = [...rest.matchAll(/[\p{L}\p{N}]+/gu)].map(({ index }) => index)
  const isAtEnd = ({ from }: Found) => from < (left[0] ?? Infinity) || from > left.at(-1)!
  const counts = found.map(each => !each.needsCompany && (!each.isLoose || isAtEnd(each)))
  const isBeside = (at: number, other: number) => {
    const [one, two] = [found[Math.min(at, other)], found[Math.max(at, other)]]
    return !!one && !!two && !!counts[other] && !isWord.test(text.slice(one.to, two.from))
  }
  for (const at of found.keys()) counts[at] ||= isBeside(at, at - 1)
  for (const at of [...found.keys()].reverse()) counts[at] ||= isBeside(at, at + 1)
  return found.filter((_, at) => counts[at])
}

/** The same text without these, and without what they leave behind. */
export function takeOut(text: string, found: readonly Found[]) {
  let left = text
  for (const { from, to } of [...found].sort((one, other) => other.from - one.from))
    left = `${left.slice(0, from)} ${left.slice(to)}`
  return left
    .replace(/\s+/g, ' ')
    .replace(/ (?=[,.;:!?،؛؟])/g, '')
    .replace(/^[\s,;:،؛-]+|(?<![\s,;:،؛-])[\s,;:،؛-]+$/g, '')
}
