import { z } from 'zod'
import { groupBy } from '#common/core/groupBy.ts'
import { mentions, wordsOf } from '#common/core/words.ts'
import * as functions from '#common/search/functions.ts'
import { SEARCH_RESULT_KINDS, type SearchResult } from '#common/search/results.ts'
import { signedIn } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { listAllKnownPeople } from '#server/people/shared/listAllKnownPeople.ts'

/** More of one kind would hide the others. */
const OF_EACH_KIND = 8
/** Where there are no others. */
const OF_ONE_KIND = 30

const inOrder = (one: SearchResult, other: SearchResult) =>
  SEARCH_RESULT_KINDS.indexOf(one.kind) - SEARCH_RESULT_KINDS.indexOf(other.kind)

/** Leaves every kind its room. */
function withRoom(results: readonly SearchResult[]) {
  const kinds = [...groupBy(results, ({ kind }) => kind).values()]
  return kinds.flatMap(found => found.slice(0, kinds.length > 1 ? OF_EACH_KIND : OF_ONE_KIND))
}

export default feature(functions, f => {
  f.function(
    'universalSearch',
    {
      input: { scope: z.literal('account'), query: z.string().max(200), limit: z.number().min(1).max(200).optional() },
      access: signedIn,
    },
    async ({ query, limit = 80 }, c) => {
      if (!wordsOf(query).length) return { results: [] }
      const [records, colleagues] = await Promise.all([c.find(query, OF_ONE_KIND), listAllKnownPeople(c)])
      const nameOf = new Map(colleagues.map(({ email, full_name }) => [email, full_name || email]))
      const people = colleagues
        .filter(({ email, full_name }) => mentions([full_name, email], query))
        .map(({ id, workspace_id, email }): SearchResult => {
          return { kind: 'person', entity: 'User', entity_id: id, workspace_id, title: nameOf.get(email)!, email }
        })
      const results = records.map(result => (result.author ? { ...result, author: nameOf.get(result.author) } : result))
      return { results: withRoom([...results, ...people].toSorted(inOrder)).slice(0, limit) }
    },
  )
})
