import { isDeepStrictEqual } from 'node:util'
import type { Changed } from '#common/core/history.ts'
import type { Doc } from '#server/core/records/kinds.ts'

/** What a patch changes of a document. The database gives the keys of a value back in another order. */
export const findChanged = (before: Doc, patch: Doc): Changed =>
  Object.fromEntries(
    Object.entries(patch).flatMap(([field, value]) => {
      const [from, to] = [before[field] ?? null, value ?? null]
      return from === to || isDeepStrictEqual(from, to) ? [] : [[field, { from, to }]]
    }),
  )
