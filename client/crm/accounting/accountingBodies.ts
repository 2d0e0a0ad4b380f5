/*
 * Turns a file that somebody chose into the body of an accounting import, and throws on whatever
 * breaks the rules before anything is sent. The file is first decoded as strict UTF-8; then JSON
 * is checked row by row, while CSV keeps its text and gets a checked column map. The body carries
 * a SHA-256 digest of its content and has to fit the byte limit as a whole.
 */
import { isRecord } from '#common/core/isRecord.ts'
import type { RecordOf } from '#common/core/records.ts'
import {
  ACCOUNTING_IMPORT_COLUMNS,
  ACCOUNTING_REQUIRED_COLUMNS,
  type AccountingImportBody,
  type AccountingImportColumn,
  AccountingInputError,
  type Bounds,
  type ColumnMap,
  demand,
  parseCsvHeaderRow,
  ROW_KEYS,
} from '#common/crm/accounting/importFormat.ts'

/**
 * Counts UTF-8 bytes, not characters, since the limits are in bytes: “é” has length 1 but counts
 * as 2.
 */
const sizeOf = (text: string) => new TextEncoder().encode(text).length

/** A file as text. Whatever is no UTF-8 would come in with other letters. */
export async function readUtf8File(file: File | undefined, most: number) {
  // The size is checked before reading, so a file that is too large never gets into memory.
  demand(file && file.size <= most)
  const bytes = await file.arrayBuffer()
  demand(bytes.byteLength <= most)
  try {
    // With fatal, invalid bytes throw instead of turning into replacement characters. ignoreBOM
    // keeps a leading byte order mark in the text, so the digest of a CSV is that of the file's
    // own bytes.
    return new TextDecoder('utf-8', { fatal: true, ignoreBOM: true }).decode(bytes)
  } catch {
    throw new AccountingInputError()
  }
}

/**
 * Matches only headers that are spelled exactly like a column. The others stay unmapped for people
 * to choose.
 */
export const defaultAccountingColumnMap = (headers: readonly string[]): ColumnMap =>
  Object.fromEntries(ACCOUNTING_IMPORT_COLUMNS.flatMap(column => (headers.includes(column) ? [[column, column]] : [])))

const isText = (value: unknown) => typeof value === 'string'

/** A long number as such would have lost its last digits, and be another one. */
const isRow = (row: unknown) =>
  isRecord(row) &&
  Object.keys(row).every(key => key === 'facts' || ROW_KEYS.includes(key)) &&
  isText(row.externalId) &&
  isRecord(row.facts) &&
  [row.facts.total, row.facts.paid, row.facts.outstanding].every(amount => isText(amount ?? ''))

function readRows(text: string, { batchRows }: Bounds) {
  let rows: unknown
  try {
    // JSON.parse refuses a byte order mark, which readUtf8File keeps, so it is taken off here.
    rows = JSON.parse(text.replace(/^\uFEFF/, ''))
  } catch {
    throw new AccountingInputError()
  }
  // An empty list is refused too, and one bad row refuses the whole file.
  demand(Array.isArray(rows) && rows.length && rows.length <= batchRows && rows.every(isRow))
  return rows as object[]
}

function checkColumns(text: string, columns: ColumnMap): ColumnMap {
  const headers = parseCsvHeaderRow(text)
  const mapped = Object.entries(columns).filter(([, header]) => header)
  const used = mapped.map(([, header]) => header)
  demand(ACCOUNTING_REQUIRED_COLUMNS.every(column => columns[column]))
  demand(mapped.every(([column]) => ACCOUNTING_IMPORT_COLUMNS.includes(column as AccountingImportColumn)))
  // No header may feed two columns: two columns mapped to “Total” give two entries but a set of
  // one.
  demand(used.every(header => headers.includes(header)) && new Set(used).size === used.length)
  return Object.fromEntries(mapped)
}

async function digestOf(text: string) {
  const hash = await crypto.subtle.digest('SHA-256', new TextEncoder().encode(text))
  // Each byte becomes two digits, 10 being “0a”, so the digest is always 64 characters long.
  return [...new Uint8Array(hash)].map(byte => byte.toString(16).padStart(2, '0')).join('')
}

/** What is sent of a file. It refuses what the server could not take either. */
export async function buildAccountingImportBody({
  text,
  format,
  columns,
  sourceScope,
  connection,
  bounds,
}: {
  text: string
  format: string
  columns: ColumnMap
  sourceScope: string
  connection: Pick<RecordOf<'CrmAccountingConnection'>, 'record_revision' | 'sourceGeneration'>
  bounds: Bounds
}): Promise<AccountingImportBody> {
  const scope = sourceScope.trim()
  demand(isText(text) && sizeOf(text) <= bounds.inputBytes && scope && (format === 'JSON' || format === 'CSV'))
  const rows = format === 'JSON' ? readRows(text, bounds) : undefined
  // JSON is digested after parsing, so spacing doesn't count but the order of keys does. CSV is
  // digested exactly as it was read.
  const body = {
    connectionRevision: connection.record_revision,
    sourceGeneration: connection.sourceGeneration,
    sourceScope: scope,
    format,
    ...(rows ? { rows } : { csv: text, columns: checkColumns(text, columns) }),
    evidence: { format, sha256: await digestOf(rows ? JSON.stringify(rows) : text) },
  } satisfies AccountingImportBody
  // Checked again, as the body can outgrow its text: a quotation mark in a CSV takes two bytes
  // once it is escaped in JSON.
  demand(sizeOf(JSON.stringify(body)) <= bounds.inputBytes)
  return body
}
