import { RE2JS, RE2Set } from 're2js'
import { setWithLimit } from '#common/core/setWithLimit.ts'

// Anybody can write these, and they are tried on whatever happens. RE2 never goes back, so time grows only with both lengths.
const LONGEST_PATTERN = 500
const LARGEST_PROGRAM = 1000
const MOST_STEPS = 2_000_000
/** Written out without repetitions, most patterns are longer than their program: `a|b` is one step. */
const LONGEST_WRITTEN_OUT = 5 * LARGEST_PROGRAM
/** What a pattern has met once takes no time again, as long as that fits in here. */
const MOST_BYTES = 2 ** 19
const MOST_COMPILED = 300

/** Escaped characters, classes and the heads of groups count as one. The numbers are those of a repetition. */
const parts =
  /\\Q.*?(?:\\E|$)|\\[pPx]\{[^}]*\}|\\[pP]?.|\[\^?\]?(?:\\.|\[:\^?\w+:\]|[^\]\\])*\]|\(\?[^:)>]*[:>]?|\{(\d+)(?:,(\d*))?\}|./gs

/** How long a pattern is without its repetitions, of which those lie within others are multiplied. It takes as long to compile. */
function lengthWrittenOut(pattern: string) {
  const open: number[] = []
  let before = 0
  let last = 0
  for (const [part, least, most] of pattern.matchAll(parts))
    if (least) last *= Number(most || least)
    else if (part.startsWith('(')) {
      open.push(before + last)
      before = 0
      last = 1
    } else if (part === ')') {
      last += before
      before = open.pop() ?? 0
    } else {
      before += last
      last = part.startsWith('\\Q') ? part.length : 1
    }
  return before + last
}

interface Compiled {
  /** Alone in a set, it is only asked whether it is found, never where: that takes a small part of the time. */
  set: RE2Set
  size: number
}

const compiled = new Map<string, Compiled | null>()

function compile(pattern: string) {
  let found = compiled.get(pattern)
  if (found !== undefined) return found
  found = null
  try {
    if (pattern.length <= LONGEST_PATTERN && lengthWrittenOut(pattern) <= LONGEST_WRITTEN_OUT) {
      const size = RE2JS.compile(pattern).programSize()
      if (size <= LARGEST_PROGRAM) found = { set: new RE2Set(RE2Set.UNANCHORED, 0, MOST_BYTES), size }
      found?.set.add(pattern)
    }
  } catch {
    // It means nothing.
  }
  setWithLimit(compiled, pattern, found, MOST_COMPILED)
  return found
}

/** Whether a regular expression means something, and is none that takes too long. */
export const isPattern = (pattern: string) => !!compile(pattern)

/** Whether a regular expression is found in a text. Of very long ones only the beginning is read. */
export function matchesPattern(text: string, pattern: string) {
  const found = compile(pattern)
  return !!found && found.set.match(text.slice(0, MOST_STEPS / found.size)).length > 0
}
