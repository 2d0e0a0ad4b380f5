import type { Queries } from '#server/core/database/database.ts'
import { fewAtOnce } from '#server/core/jobs/fewAtOnce.ts'

/** Of the connections that all share, one search of everything takes so many, however much there is to ask. */
const MOST = 3

/** The same, but further queries wait until one of these has its answer. */
export function fewQueries({ query }: Queries): Queries {
  const inTurn = fewAtOnce(MOST)
  return { query: (sql, values) => inTurn(() => query(sql, values)) }
}
