import { toSlug } from '#common/core/text/toSlug.ts'

/** A code for what is called so, which none of the others has. Of a name in Persian letters only `fallback` is left. */
export function freeKey(name: string, taken: readonly string[], fallback: string) {
  const base = toSlug(name).slice(0, 50) || fallback
  const free = (number: number): string => {
    const key = number === 1 ? base : `${base}-${number}`
    return taken.includes(key) ? free(number + 1) : key
  }
  return free(1)
}
