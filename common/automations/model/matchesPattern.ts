import { RE2JS } from 're2js'
import { setWithLimit } from '#common/core/setWithLimit.ts'

// Anybody can write these, and they are tried on whatever happens. RE2 never goes back, so time grows only with both lengths.
const LONGEST_PATTERN = 500
const LARGEST_PROGRAM = 1000
const MOST_STEPS = 2_000_000

const compiled = new Map<string, RE2JS | null>()

function compile(pattern: string) {
  let found = compiled.get(pattern)
  if (found !== undefined) return found
  try {
    found = pattern.length > LONGEST_PATTERN ? null : RE2JS.compile(pattern)
    if (found && found.programSize() > LARGEST_PROGRAM) found = null
  } catch {
    found = null
  }
  setWithLimit(compiled, pattern, found, 500)
  return found
}

/** Whether a regular expression means something, and is none that takes too long. */
export const isPattern = (pattern: string) => !!compile(pattern)

/** Whether a regular expression is found in a text. Of very long ones only the beginning is read. */
export function matchesPattern(text: string, pattern: string) {
  const found = compile(pattern)
  return !!found && found.matcher(text.slice(0, MOST_STEPS / found.programSize())).find()
}
