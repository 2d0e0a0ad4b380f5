import type { Changed, HistorySearch, PastChange } from '#common/core/history.ts'
import type { Page, Search } from '#common/core/search.ts'
import type { Queries, Transaction } from '#server/core/database/database.ts'
import { notFound, wrongInput } from '#server/core/errors.ts'
import type { Caller } from '#server/core/reach/callers.ts'
import type { Doc, Kinds, RecordKind } from '#server/core/records/kinds.ts'
import type { WholeRow } from '#server/core/records/reader.ts'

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
  send('insert into history (record, revision, home, author, changed, cause) values ($1, $2, $3, $4, $5, $6)', [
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
  findCaller: () => Promise<Caller>,
  check: (name: string, id: string) => Promise<{ doc: Doc }>,
  list: (name: string, search: Search) => Promise<object[]>,
) {
  async function readDoc(name: string, id: string): Promise<Doc> {
    const [deleted] = await ask<{ item: string; doc: Doc }>(
      `select item, record->'doc' doc from trash where id = $1 and record->>'kind' = $2`,
      [id, name],
    )
    if (!deleted) return (await check(name, id)).doc
    // Whoever finds the item need not reach all that was deleted with the record.
    const query = { id: deleted.item, original_id: id }
    const [item] = await list('TrashItem', { query, projection: 'trash_list' })
    if (!item) throw notFound()
    return deleted.doc
  }

  return async (name: string, id: string, { after, limit = 50 }: HistorySearch = {}): Promise<Page<PastChange>> => {
    const kind = kinds.get(name)
    if (after && Number.isNaN(Date.parse(after))) throw wrongInput('This is no place in a history.')
    const hidden = kind.withheldFrom(await readDoc(name, id), await findCaller())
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

/** The same of all records that a query finds, together. What some of their readers do not see is missing for all. */
export const readHistories = (
  { query }: Queries,
  { withheldFields }: RecordKind,
  records: string,
  { values, until, limit }: { values: unknown[]; until: string; limit: string },
) => {
  const hidden = `$${values.push(withheldFields)}::text[]`
  return query<PastChange & { record_id: string }>(
    `select record || ' ' || revision id, record record_id, author created_by, revision created_date, changed - ${hidden} changed, cause
    from history where record in (${records}) and revision <= coalesce(${until}::timestamptz, 'infinity')
      and changed - ${hidden} <> '{}'
    order by revision desc, record limit ${limit}`,
    values,
  )
}

/** What the changed fields of the records that a query finds held at first. */
export const readBeginnings = (
  { query }: Queries,
  { withheldFields }: RecordKind,
  records: string,
  { values }: { values: unknown[] },
) =>
  query<{ id: string; first: Doc }>(
    `select record id, jsonb_object_agg(field, value) first from (
      select distinct on (record, field) record, field, change->'from' value
      from history, jsonb_each(changed - $${values.push(withheldFields)}::text[]) each (field, change)
      where record in (${records}) order by record, field, revision
    ) begun group by record`,
    values,
  )
