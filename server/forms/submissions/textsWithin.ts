import type { Records } from '#common/core/records.ts'

/** Longer ones are pictures, such as that of a signature. */
const LONGEST_VALUE = 5000
const MOST_VALUES = 500

function* textsOf(value: unknown): Generator<string> {
  if (typeof value === 'string') {
    if (value.length <= LONGEST_VALUE && !value.startsWith('data:')) yield value
  } else if (typeof value === 'number') yield String(value)
  else if (value && typeof value === 'object') for (const each of Object.values(value)) yield* textsOf(each)
}

/** What people remember of a response besides its number: who has sent it, and what stands in it. */
export function textsWithin({ sender_name, submitted_by, submitted_data }: Records['FormResponse']) {
  const texts = [sender_name, submitted_by].filter(text => !!text) as string[]
  for (const text of textsOf(submitted_data)) if (texts.push(text) >= MOST_VALUES) break
  return texts
}
