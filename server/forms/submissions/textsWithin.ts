import type { Records } from '#common/core/records.ts'

/** Longer ones are pictures, such as that of a signature. */
const LONGEST_VALUE = 5000
/** So much of a response is looked through, in letters. */
const MOST_LETTERS = 50_000

/** Nothing that a form asks for lies deeper. */
const DEEPEST = 5

function* textsOf(value: unknown, depth = 0): Generator<string> {
  if (typeof value === 'string') {
    if (value.length <= LONGEST_VALUE && !value.startsWith('data:')) yield value
  } else if (typeof value === 'number') yield String(value)
  else if (value && typeof value === 'object' && depth < DEEPEST)
    for (const each of Object.values(value)) yield* textsOf(each, depth + 1)
}

/** What people remember of a response besides its number: who has sent it, and what stands in it. */
export function textsWithin({ sender_name, submitted_by, submitted_data }: Records['FormResponse']) {
  const texts = [sender_name, submitted_by].filter(text => !!text) as string[]
  let letters = 0
  for (const text of textsOf(submitted_data)) {
    letters += text.length + 1
    if (letters > MOST_LETTERS) break
    texts.push(text)
  }
  return texts
}
