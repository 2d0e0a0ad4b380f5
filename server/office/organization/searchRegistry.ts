import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Page } from '#common/core/search.ts'
import type * as functions from '#common/office/functions.ts'
import { NUMBERED_KINDS } from '#common/office/numberedKinds.ts'
import type { Reading } from '#server/core/feature.ts'
import { toRecords } from '#server/core/records/lean.ts'
import { numberedRecords } from '#server/office/organization/numberedRecords.ts'

const pageSize = 50

/** So many entries are looked through at once for what was registered. */
const STRETCH = 500
/** With this begins the cursor of a search for what was registered, and not for a number. */
const byTitle = '~'

/** The official numbers that fit. Whoever looks for no number looks for what was registered. */
export async function searchRegistry({ search, cursor = '' }: InputOf<typeof functions.searchRegistry>, c: Reading) {
  const page = { sort: '-issued_at', limit: pageSize, text: search, after: cursor || undefined } as const
  const numbers = cursor.startsWith(byTitle) ? undefined : await c.asSystem.page('OfficialRegistration', page)
  const isNumber = numbers && (numbers.rows.length || cursor || !search.trim())
  const { rows: found, next } = isNumber ? numbers : await findByTitle(search, cursor.slice(byTitle.length), c)
  const [titles, voided] = await Promise.all([readTitles(found, c), readVoided(found, c)])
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
      voided: voided.has(number) ? { reason: titles.has(record_id) ? voided.get(number) : undefined } : undefined,
      provenance,
    }),
  )
  return { items, cursor: next ?? '' }
}

/** Goes on through the register until a page is full. */
async function findByTitle(text: string, cursor: string, c: Reading) {
  const rows: RecordOf<'OfficialRegistration'>[] = []
  let next: string | null = cursor
  do {
    const stretch: Page<RecordOf<'OfficialRegistration'>> = await c.asSystem.page('OfficialRegistration', {
      sort: '-issued_at',
      limit: STRETCH,
      after: next || undefined,
    })
    const meant = await Promise.all(
      NUMBERED_KINDS.map(async kind => {
        const id = stretch.rows.flatMap(({ entity, record_id }) => (entity === kind ? record_id : []))
        return id.length ? c.list(kind, { query: { id }, text, limit: id.length }) : []
      }),
    )
    const ids = new Set(meant.flat().map(({ id }) => id))
    rows.push(...stretch.rows.filter(({ record_id }) => ids.has(record_id)))
    next = stretch.next
  } while (next && rows.length < pageSize)
  return { rows, next: next && byTitle + next }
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

/** The numbers of quotations that were voided, and why. They stay in the register, since nobody gets them again. */
async function readVoided(entries: RecordOf<'OfficialRegistration'>[], c: Reading) {
  const record_id = entries.flatMap(({ entity, record_id }) => (entity === 'CrmRecord' ? record_id : []))
  if (!record_id.length) return new Map<string, string>()
  const versions = await c.asSystem.lean('CrmQuoteVersion', ['registration', 'outcome'], { query: { record_id } })
  return new Map(
    toRecords(versions).flatMap(({ registration, outcome }) =>
      registration && outcome?.status === 'VOIDED' ? [[registration.number, outcome.evidence]] : [],
    ),
  )
}
