import { z } from 'zod'
import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type * as functions from '#common/office/functions.ts'
import type { HistoricalReferenceRow, ImportReview } from '#common/office/historicalReferences.ts'
import { NUMBERED_KINDS } from '#common/office/numberedKinds.ts'
import { officialNumber, yearOf } from '#common/office/numbering.ts'
import { findByCode } from '#server/core/database/numbers.ts'
import { stale } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { hashOfReview } from '#server/core/hashOfReview.ts'
import { translationsOf } from '#server/core/text/defineCopy.ts'
import { numberedRecords } from '#server/office/organization/numberedRecords.ts'
import { isTaken } from '#server/office/shared/issueNumber.ts'
import { checkEnabled, noteEvent, takeOrganization } from '#server/office/shared/organization.ts'

type Importing = InputOf<typeof functions.importHistorical>

export async function importHistorical({ apply, review, ...given }: Importing, c: Changing) {
  checkEnabled(await takeOrganization(c, 'numbering'))
  // People know a task by its code, and everything else by its id.
  const find = async (row: HistoricalReferenceRow) => ({
    ...row,
    record_id: (await findByCode(c.queries, row.record_id)) ?? row.record_id,
  })
  const batch = { ...given, rows: await Promise.all(given.rows.map(find)) }
  if (!apply) return reviewRows(batch.rows, c)
  const series = await takeSeries(batch.rows, c)
  const reviewed = await reviewRows(batch.rows, c)
  if (!reviewed.valid || reviewed.review !== review) throw stale()
  for (const row of batch.rows) await takeIn(row, series.get(row.series_id)!, batch.reason, c)
  await noteEvent(c, 'REFERENCES_IMPORTED', { subject: String(batch.rows.length), reason: batch.reason })
  return reviewed
}

/** The series of these rows, which give out no numbers until the import is stored. */
async function takeSeries(rows: HistoricalReferenceRow[], c: Changing) {
  const taken = new Map<string, RecordOf<'NumberingSeries'>>()
  for (const id of [...new Set(rows.map(({ series_id }) => series_id))].sort())
    taken.set(id, await c.asSystem.update('NumberingSeries', id, () => ({})))
  return taken
}

async function takeIn(row: HistoricalReferenceRow, series: RecordOf<'NumberingSeries'>, reason: string, c: Changing) {
  const { entity, record_id, series_id: seriesId, number, provenance } = row
  const issued = new Date(row.issued_at)
  const counter = Number(row.counter)
  const year = yearOf(series, issued)
  const entry = await c.asSystem.create('OfficialRegistration', {
    entity,
    record_id,
    seriesId,
    number,
    counter,
    issued_at: issued.toISOString(),
    provenance,
    reason,
  })
  const kind = NUMBERED_KINDS.find(kind => kind === entity)!
  await c.asSystem.update(kind, record_id, record => numberedRecords(kind).keep(record, [entry], {}))
  // What comes next comes after these.
  await c.asSystem.update('NumberingSeries', seriesId, ({ counters }) => ({
    counters: { ...counters, [year]: Math.max(counter, counters[year] ?? 0) },
  }))
}

async function reviewRows(rows: HistoricalReferenceRow[], c: Changing): Promise<ImportReview> {
  const series = await c.asSystem.list('NumberingSeries', { query: { id: rows.map(({ series_id }) => series_id) } })
  const errors: ImportReview['errors'] = []
  for (const [at, row] of rows.entries()) {
    const isRepeated = rows.findIndex(({ number }) => number === row.number) < at
    const own = series.find(({ id }) => id === row.series_id)
    const message = isRepeated ? 'This number stands in the file twice.' : await problemOf(row, own, c)
    if (message) errors.push({ row: at + 1, message, translations: translationsOf(message) })
  }
  // What the review relies on: if it changes, somebody has to look again.
  const patterns = series.map(({ id, revision }) => [id, revision])
  const review = hashOfReview([rows, patterns])
  return { valid: !errors.length, errors, rows: rows.map(({ number }) => ({ number })), review }
}

/** Why a reference can not be taken in, if so. */
async function problemOf(row: HistoricalReferenceRow, series: RecordOf<'NumberingSeries'> | undefined, c: Changing) {
  if (!series) return 'There is no such numbering series.'
  if (!z.iso.datetime({ offset: true }).safeParse(row.issued_at).success)
    return 'The date needs a time and its offset, such as 2026-09-01T09:00:00+03:30.'
  const issued = new Date(row.issued_at)
  if (issued.getTime() > Date.now()) return 'This date lies in the future.'
  const isCounter = /^\d{1,12}$/.test(row.counter)
  if (!isCounter || row.number !== officialNumber(series, yearOf(series, issued), Number(row.counter)))
    return 'The number does not match the series, its counter and its date.'
  if (await isTaken(c, row.number)) return 'This number is in the register already.'
  const kind = NUMBERED_KINDS.find(kind => kind === row.entity)
  const [record] = kind ? await c.list(kind, { query: { id: row.record_id }, limit: 1 }) : []
  if (!record) return 'There is no such record here, or you may not see it.'
  if (!(numberedRecords(kind!).canTakeNumber?.(record) ?? true)) return 'This record cannot have another number.'
}
