import type { Changing } from '#server/core/feature.ts'
import { job, type Working } from '#server/core/jobs/jobs.ts'
import type { Doc, Kinds } from '#server/core/records/kinds.ts'

interface Input {
  kinds: string[]
}

interface Position {
  table: number
  /** The last record that is done. */
  after: string
}

/**
 * Looks anew at the words by which records of these kinds are found. A migration stores this job when their `search` finds more than
 * before, so that nobody has to wait until a large database is through.
 */
export const renewWords = job<Input, Position>('renewWords', { isLong: true })

/** Whoever changes a record has to wait until so many are stored. */
const AT_ONCE = 100

/** Deleted records get theirs too, for when somebody brings them back. */
const tables = [
  {
    read: 'select id, kind, revision, doc, words from record where kind',
    // Whoever has changed one of them meanwhile has stored what is right.
    write: 'update record set words = renewed.words from renewed where record.id = renewed.id and revision = seen',
  },
  {
    read: `select id, record->>'kind' kind, record->'doc' doc, record->>'words' words from trash where record->>'kind'`,
    write: `update trash set record = record || jsonb_build_object('words', words) from renewed where trash.id = renewed.id`,
  },
]

export const serveWords =
  (kinds: Kinds) =>
  async (input: Input, { state, change }: Pick<Working<Position>, 'state' | 'change'>) => {
    let { table, after } = state ?? { table: 0, after: '' }
    for (; table < tables.length; table++, after = '') {
      let last: string | undefined
      do {
        last = await change(async c => {
          const next = await renewSome(kinds, c, input.kinds, { table, after })
          c.keep({ table, after: next ?? after })
          return next
        })
        after = last ?? after
      } while (last)
    }
  }

async function renewSome(
  kinds: Kinds,
  { queries }: Pick<Changing, 'queries'>,
  names: string[],
  { table, after }: Position,
) {
  const { read, write } = tables[table]!
  const rows = await queries.query<{ id: string; kind: string; revision?: string; doc: Doc; words: string | null }>(
    `${read} = any($1) and id > $2 order by id limit ${AT_ONCE}`,
    [names, after],
  )
  const renewed = rows.flatMap(({ id, kind, revision, doc, words: known }) => {
    const { words } = kinds.get(kind).findableBy(doc, [])
    return words === known ? [] : { id, seen: revision, words }
  })
  const given = 'jsonb_to_recordset($1) given (id text, seen timestamptz, words text)'
  if (renewed.length) queries.send(`with renewed as (select * from ${given}) ${write}`, [JSON.stringify(renewed)])
  return rows.at(-1)?.id
}
