/*
 * Takes in accounting rows that somebody uploads as CSV or JSON, first as a preview and then for
 * good. Both steps go through `prepare`, which checks the connection's revision and state,
 * compares the checksum and validates the rows. The preview sorts the rows into classes and
 * returns a hash over them; the commit stores the rows through `observe` and compares the classes
 * it gets with that hash. `acceptRows` also serves the programs that send rows themselves.
 */
import { createHash } from 'node:crypto'
import { withoutFormulaGuard } from '#common/core/toCsvText.ts'
import type { ImportPreview } from '#common/crm/accounting/functions.ts'
import {
  type AccountingImportBody,
  isFact,
  parseCsvHeaderRow,
  PROCESSING_BOUNDS,
} from '#common/crm/accounting/importFormat.ts'
import { stateOf } from '#common/crm/accounting/records.ts'
import type { ShownRow } from '#common/crm/accounting/reviewedRows.ts'
import { ImportIssueError } from '#common/transfer/importIssues.ts'
import { readImportCsvRecords } from '#common/transfer/readImportCsv.ts'
import { Refusal, stale } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { hashOfReview } from '#server/core/hashOfReview.ts'
import { connectionClosed, unreadableFile, wrongRow } from '#server/crm/accounting/errors.ts'
import { type ObservedRow, row } from '#server/crm/accounting/inputs.ts'
import { type RowInReview, reviewRows } from '#server/crm/accounting/reviewRows.ts'
import { observe } from '#server/crm/accounting/shared/observe.ts'

const MOST_SHOWN = 50
/**
 * Conflicts come first, as they are what keeps an import from being stored.
 */
const shownInOrder = ['CONFLICT', 'NEW', 'UPDATE', 'ALREADY_OBSERVED', 'DUPLICATE_IN_BATCH'] as const

type Import = AccountingImportBody & { connection_id: string }

/** The rows of a CSV file as those of a JSON file are. */
function fromCsv(csv: string, columns: Record<string, string>) {
  // A byte order mark would stick to the first header, and that column would then not be found.
  const text = csv.replace(/^\uFEFF/, '')
  const headers = parseCsvHeaderRow(text)
  const places = Object.entries(columns).map(([column, header]) => [column, headers.indexOf(header)] as const)
  // A column mapped to a header that isn't there refuses the whole file, rather than reading as
  // empty in each row.
  if (places.some(([, at]) => at < 0)) throw unreadableFile()
  return readImportCsvRecords(text, ',', true)
    .slice(1)
    .map(({ cells }) => {
      // A row shorter than the header gives '' for the cells it lacks.
      const said = places.map(([column, at]) => [column, withoutFormulaGuard(cells[at] ?? '')] as const)
      // Facts move one level down: if `total` is a fact and `externalId` is not, the row becomes
      // `{ externalId: '7', facts: { total: '100' } }`.
      return {
        ...Object.fromEntries(said.filter(([column]) => !isFact(column))),
        facts: Object.fromEntries(said.filter(([column]) => isFact(column))),
      }
    })
}

/** All rows that somebody has sent, or what is wrong with the first that can not be taken. */
export function acceptRows(rows: readonly unknown[]): ObservedRow[] {
  if (!rows.length || rows.length > PROCESSING_BOUNDS.batchRows) throw unreadableFile()
  // One day of leeway, in milliseconds. As ISO text in UTC the two instants can be compared as
  // strings.
  const latest = new Date(Date.now() + 86_400_000).toISOString()
  return rows.map((each, at) => {
    const { data, error } = row.safeParse(each)
    if (error) {
      const [issue] = error.issues
      // Reports the innermost field, so a path of facts and total gives 'total'. Rows count from
      // 1, without a CSV header: index 0 is row 1.
      throw wrongRow(at + 1, issue!.path.at(-1)?.toString() ?? '', issue!.message)
    }
    // What is true tomorrow would hide all that is said until then.
    if (data.asOf > latest) throw wrongRow(at + 1, 'asOf', 'This is in the future.')
    return data
  })
}

function readRows({ format, rows, csv = '', columns = {}, evidence }: AccountingImportBody) {
  try {
    const text = format === 'CSV' ? csv : JSON.stringify(rows)
    // CSV is hashed as it was sent, byte order mark included. JSON is serialized again first, so
    // the sender's checksum has to be over the compact form with the keys in the same order.
    if (createHash('sha256').update(text).digest('hex') !== evidence.sha256) throw unreadableFile()
    return acceptRows(format === 'CSV' ? fromCsv(csv, columns) : (rows ?? []))
  } catch (error) {
    // Nobody writes lists in lists without end.
    const isUnread = error instanceof ImportIssueError || error instanceof RangeError
    // A refusal such as `wrongRow` keeps its own message, a parser's failure becomes
    // `unreadableFile`, and anything else is thrown on unchanged.
    if (isUnread || Object(error).code === 'ACCOUNTING_INPUT') throw error instanceof Refusal ? error : unreadableFile()
    throw error
  }
}

/**
 * The content is covered by the checksum in `evidence`. The classes are added because they depend
 * on what is stored: if another import makes a NEW row ALREADY_OBSERVED, the hash changes.
 */
const hashOf = ({ evidence, columns, sourceScope }: AccountingImportBody, reviewed: RowInReview[]) =>
  hashOfReview([evidence, columns, sourceScope, reviewed.map(({ classification }) => classification)])

async function prepare(
  { connection_id, connectionRevision, sourceGeneration, ...body }: Import,
  c: Reading | Changing,
) {
  const connection = await c.get('CrmAccountingConnection', connection_id)
  if (connection.record_revision !== connectionRevision || connection.sourceGeneration !== sourceGeneration)
    throw stale()
  if (connection.disconnected) throw connectionClosed()
  return readRows({ connectionRevision, sourceGeneration, ...body })
}

export async function previewImport(input: Import, c: Reading): Promise<ImportPreview> {
  const rows = await prepare(input, c)
  const { reviewed, resources } = await reviewRows(input.connection_id, rows, c)
  const show = ({ line, reason, row, resource_id }: RowInReview): ShownRow => {
    const { number, label, status, currency, amountUnit, outstanding, total } = row.facts
    const known = resources.get(resource_id)
    return {
      line,
      reason,
      status,
      label,
      currency,
      amountUnit,
      name: number || row.externalId,
      outstanding: outstanding ?? total,
      ...(reason && { known: known?.outstanding ?? known?.total }),
    }
  }
  // Empty classes are left out. `count` covers the whole class but `rows` stops at the limit: 120
  // new rows give a count of 120 and 50 rows.
  const groups = shownInOrder.flatMap(classification => {
    const alike = reviewed.filter(each => each.classification === classification)
    return alike.length ? { classification, count: alike.length, rows: alike.slice(0, MOST_SHOWN).map(show) } : []
  })
  return {
    reviewHash: hashOf(input, reviewed),
    groups,
    unknownStatuses: rows.filter(({ resourceType, facts }) => resourceType === 'INVOICE' && !stateOf(facts.status))
      .length,
  }
}

export async function commitImport({ reviewHash, ...input }: Import & { reviewHash: string }, c: Changing) {
  const rows = await prepare(input, c)
  const { sourceScope, evidence } = input
  const reviewed = await observe(input.connection_id, rows, { sourceScope, evidence, origin: 'MANUAL_SOURCE' }, c)
  // The classes are known only once `observe` has run, so the comparison can't come earlier.
  if (hashOf(input, reviewed) !== reviewHash) throw stale()
  // Rows that were already known or repeated within the batch are not counted.
  return { stored: reviewed.filter(({ classification }) => ['NEW', 'UPDATE'].includes(classification)).length }
}
