import { z } from 'zod'
import { groupBy } from '#common/core/groupBy.ts'
import { mentions, wordsOf } from '#common/core/words.ts'
import * as functions from '#common/search/functions.ts'
import { SEARCH_RESULT_KINDS, type SearchResult } from '#common/search/results.ts'
import { signedIn } from '#server/core/access.ts'
import { type Call, feature } from '#server/core/feature.ts'
import { listAllKnownPeople } from '#server/people/shared/listAllKnownPeople.ts'
import { findOffered } from '#server/search/shared/offerSearch.ts'

/** So much room each kind has in any case. */
const OF_EACH_KIND = 8
const OF_ONE_KIND = 30

/** Of what repeats there are many: people ask when it is the next time, and then when it was the last. */
async function nearestFirst(events: SearchResult[], text: string, c: Call) {
  if (!events.length) return []
  const now = new Date().toISOString()
  const where = [{ field: 'end_at' as const, texts: [now, ''], isRange: true }]
  const { rows } = await c.findIn('CalendarExternalEvent', { text, where, sort: 'start_at', limit: OF_ONE_KIND })
  const past = events.filter(({ due }) => due! < now && !rows.some(row => row.due === due))
  return [...rows, ...past.toSorted((one, other) => (one.due! < other.due! ? 1 : -1))].slice(0, OF_ONE_KIND)
}

const inOrder = (one: SearchResult, other: SearchResult) =>
  SEARCH_RESULT_KINDS.indexOf(one.kind) - SEARCH_RESULT_KINDS.indexOf(other.kind)

/** Leaves every kind its room. What some do not need is for the others. */
function withRoom(results: readonly SearchResult[], limit: number) {
  const kinds = [...groupBy(results, ({ kind }) => kind).values()]
  let free = kinds.reduce((left, { length }) => left - Math.min(length, OF_EACH_KIND), limit)
  return kinds.flatMap(found => {
    const more = Math.max(0, Math.min(found.length - OF_EACH_KIND, free))
    free -= more
    return found.slice(0, OF_EACH_KIND + more)
  })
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
      const [records, offered, colleagues] = await Promise.all([
        c.find(query, OF_ONE_KIND),
        findOffered(f.settings, query, c),
        listAllKnownPeople(c),
      ])
      const nameOf = new Map(colleagues.map(({ email, full_name }) => [email, full_name || email]))
      const people = colleagues
        .filter(({ email, full_name }) => mentions([full_name, email], query))
        .map(({ id, workspace_id, email }): SearchResult => {
          return { kind: 'person', entity: 'User', entity_id: id, workspace_id, title: nameOf.get(email)!, email }
        })
      const rooms = new Set(records.flatMap(({ kind, channel_id }) => (kind === 'room' ? channel_id : [])))
      const events = await nearestFirst(
        records.filter(({ kind }) => kind === 'event'),
        query,
        c,
      )
      const results = [...records.filter(({ kind }) => kind !== 'event'), ...offered, ...events]
        .filter(({ kind, entity_id }) => kind !== 'channel' || !rooms.has(entity_id)) // which is the room itself
        .map(result => (result.author ? { ...result, author: nameOf.get(result.author) } : result))
      return { results: withRoom([...results, ...people].toSorted(inOrder), limit).slice(0, limit) }
    },
  )
})
