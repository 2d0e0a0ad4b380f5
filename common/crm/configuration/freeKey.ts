import { freeName } from '#common/core/text/freeName.ts'
import { toSlug } from '#common/core/text/toSlug.ts'
import { foldLetters } from '#common/core/words.ts'

/** A code for what is called so, such as "uyelik" for "Üyelik", which none of the others has. Of a name in Persian letters only `fallback` is left. */
export const freeKey = (name: string, taken: readonly string[], fallback: string) =>
  freeName(toSlug(foldLetters(name)).slice(0, 50) || fallback, taken)
