import type { Changed, HistorySearch, PastChange } from '#common/core/history.ts'
import type { Page, Search } from '#common/core/search.ts'
import type { Queries, Transaction } from '#server/core/database/database.ts'
import { planOnce } from '#server/core/database/exchange.ts'
import { notFound, wrongInput } from '#server/core/errors.ts'
import type { Caller } from '#server/core/reach/callers.ts'
import type { Doc, Kinds, RecordKind } from '#server/core/records/kinds.ts'
import type { WholeRow } from '#server/core/records/reader.ts'

const insertHistory = planOnce(
  'insert into history (record, revision, home, author, changed, cause) values ($1, $2, $3, $4, $5, $6)',
)

/** Stores with a write what it has changed of the fields whose history the kind keeps. */
export function keepHistory(
  { send }: Pick<Transaction, 'send'>,
  { history }: RecordKind,
  { email, cause }: Caller,
  { id, revision, home }: WholeRow,
  changed: Changed,
) {
  const kept = Object.entries(changed).filter(([field]) => history.includes(field))
  if (!kept.length) return
  send(insertHistory, [
    id,
    revision,
    home,
    email,
    JSON.stringify(Object.fromEntries(kept)),
    cause && JSON.stringify(cause),
  ])
}

/** The history of a record, the newest change first, for whoever reads the record itself or finds it in the trash. */
export function openHistory(
  kinds: Kinds,
  { query: ask }: Queries,
  findCallers: () => Promise<Caller[]>,
  check: (name: string, id: string) => Promise<{ home: string | null; doc: Doc }>,
  list: (name: string, search: Search) => Promise<object[]>,
) {
  async function read(name: string, id: string) {
    const [deleted] = await ask<{ item: string; home: string | null; doc: Doc }>(
      `select item, record->>'home' home, record->'doc' doc from trash where id = $1 and record->>'kind' = $2`,
      [id, name],
    )
    if (!deleted) return check(name, id)
    // Whoever finds the item need not reach all that was deleted with the record.
    const query = { id: deleted.item, original_id: id }
    const [item] = await list('TrashItem', { query, projection: 'trash_list' })
    if (!item) throw notFound()
    return deleted
  }

  return async (name: string, id: string, { after, limit = 50 }: HistorySearch = {}): Promise<Page<PastChange>> => {
    const kind = kinds.get(name)
    if (after && Number.isNaN(Date.parse(after))) throw wrongInput('This is no place in a history.')
    const { home, doc } = await read(name, id)
    const hidden = kind.unseenOf(doc, await findCallers(), home)
    const rows = await ask<PastChange>(
      `select revision id, author created_by, revision created_date, changed - $4::text[] changed, cause from history
      where record = $1 and revision < coalesce($2::timestamptz, 'infinity') and changed - $4::text[] <> '{}'
      order by revision desc limit $3`,
      [id, after, limit + 1, hidden],
    )
    const hasMore = rows.length > limit
    if (hasMore) rows.pop()
    return { rows, hasMore, next: hasMore ? rows.at(-1)!.id : null }
  }
}

/**
 * What these people see of the changes to many records at once. By their roles that goes by the workspace of each. What some see of
 * a single record, and others do not, is missing for all.
 */
export function seenChangesSql(
  { withheldFields, hiddenFrom }: RecordKind,
  callers: readonly Caller[],
  bind: (value: unknown) => string,
) {
  const seen = `changed - ${bind(withheldFields)}::text[]`
  const hiding = callers.filter(caller => hiddenFrom(caller).length)
  if (!hiding.length) return seen
  const hidden = Object.fromEntries(hiding.map(caller => [caller.workspace, hiddenFrom(caller)]))
  return `${seen} - array(select jsonb_array_elements_text(${bind(JSON.stringify(hidden))}::jsonb->history.home))`
}

/** The same of all records that a query finds, together. */
export const readHistories = (
  { query }: Queries,
  records: string,
  { values, seen, until, limit }: { values: unknown[]; seen: string; until: string; limit: string },
) =>
  query<PastChange & { record_id: string }>(
    `select record || ' ' || revision id, record record_id, author created_by, revision created_date, ${seen} changed, cause
    from history where record in (${records}) and revision <= coalesce(${until}::timestamptz, 'infinity')
      and ${seen} <> '{}'
    order by revision desc, record limit ${limit}`,
    values,
  )

/** What the fields of the records that a query finds held at first, or at an instant, if they have changed since. */
export const readBeginnings = (
  { query }: Queries,
  records: string,
  { values, seen, since }: { values: unknown[]; seen: string; since: string },
) =>
  query<{ id: string; first: Doc }>(
    `select record id, jsonb_object_agg(field, value) first from (
      select distinct on (record, field) record, field, change->'from' value
      from history, jsonb_each(${seen}) each (field, change)
      where record in (${records}) and revision > coalesce(${since}::timestamptz, '-infinity') order by record, field, revision
    ) begun group by record`,
    values,
  )
