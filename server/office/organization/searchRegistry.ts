import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type * as functions from '#common/office/functions.ts'
import { NUMBERED_KINDS } from '#common/office/numberedKinds.ts'
import type { Reading } from '#server/core/feature.ts'
import { numberedRecords } from '#server/office/organization/numberedRecords.ts'

const pageSize = 50

/** The official numbers that fit. Whoever looks for no number looks for what was registered. */
export async function searchRegistry({ search, cursor }: InputOf<typeof functions.searchRegistry>, c: Reading) {
  const page = { sort: '-issued_at', limit: pageSize } as const
  const { rows, next } = await c.asSystem.page('OfficialRegistration', { ...page, text: search, after: cursor })
  const found = rows.length || cursor || !search.trim() ? rows : await findByTitle(search, c)
  const titles = await readTitles(found, c)
  const items = found.map(
    ({ id, number, seriesId, issued_at, created_by, entity, record_id, provenance, subject }) => ({
      id,
      number,
      seriesId,
      issued_at,
      issued_by: created_by,
      entity,
      record_id,
      title: titles.get(record_id),
      subject: titles.has(record_id) ? subject : undefined,
      provenance,
    }),
  )
  return { items, cursor: next ?? '' }
}

async function findByTitle(text: string, c: Reading) {
  const records = await Promise.all(NUMBERED_KINDS.map(kind => c.list(kind, { text, limit: 200 })))
  const query = { record_id: records.flat().map(({ id }) => id) }
  return c.asSystem.list('OfficialRegistration', { query, sort: '-issued_at', limit: pageSize })
}

/** What the registered records are called, as far as the caller may see them. */
async function readTitles(entries: RecordOf<'OfficialRegistration'>[], c: Reading) {
  const named = await Promise.all(
    NUMBERED_KINDS.map(async kind => {
      const id = entries.flatMap(({ entity, record_id }) => (entity === kind ? record_id : []))
      if (!id.length) return []
      const records = await c.list(kind, { query: { id } })
      const names = await numberedRecords(kind).namesOf(records, c)
      return records.map((record, at) => [record.id, names[at]!] as const)
    }),
  )
  return new Map(named.flat())
}
