import type { Changing } from '#server/core/feature.ts'

/** Many features follow the same changes, which may concern thousands of people or tasks: the first one reads for all. */
export function readForAll<Change extends object, Found>(read: (changes: Change[], c: Changing) => Promise<Found>) {
  const known = new WeakMap<Change, Promise<Found>>()
  return (changes: Change[], c: Changing) => {
    const first = changes[0]!
    const found = known.get(first) ?? read(changes, c)
    known.set(first, found)
    return found
  }
}
