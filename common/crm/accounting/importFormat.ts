/** What a column of a CSV file can be. */
export const ACCOUNTING_IMPORT_COLUMNS = [
  'resourceType',
  'externalId',
  'sourceGeneration',
  'sourceVersion',
  'expectedResourceRevision',
  'asOf',
  'number',
  'label',
  'status',
  'currency',
  'amountUnit',
  'total',
  'paid',
  'outstanding',
  'accountExternalId',
  'invoiceExternalId',
] as const
export type AccountingImportColumn = (typeof ACCOUNTING_IMPORT_COLUMNS)[number]

export const ACCOUNTING_REQUIRED_COLUMNS: readonly AccountingImportColumn[] = [
  ...ACCOUNTING_IMPORT_COLUMNS.slice(0, 6),
  'status',
]
/** What a row says of its record itself, and not as one of its facts. */
export const ROW_KEYS: readonly string[] = ACCOUNTING_IMPORT_COLUMNS.slice(0, 6)
export const isFact = (column: string) => !ROW_KEYS.includes(column)

/** The header that holds each of them, by its name in the file. */
export type ColumnMap = Partial<Record<AccountingImportColumn, string>>

/** So much comes in at once. */
export const PROCESSING_BOUNDS = { inputBytes: 5_000_000, batchRows: 5000 } as const
export type Bounds = Record<keyof typeof PROCESSING_BOUNDS, number>

/** A file that can not be taken as it is. Nothing of it was sent. */
export class AccountingInputError extends Error {
  code = 'ACCOUNTING_INPUT'
  constructor() {
    super('ACCOUNTING_INPUT')
  }
}
export function demand(isRight: unknown): asserts isRight {
  if (!isRight) throw new AccountingInputError()
}

const MOST_COLUMNS = 32
const LONGEST_NAME = 100

/** A name in quotes, or without any, and what ends it. */
const cell = /(?:"([^"]*(?:""[^"]*)*)"|([^",\r\n]*))(,|\r|\n|$)/y

/** What the columns of a file are called. */
export function parseCsvHeaderRow(text: string) {
  const names: string[] = []
  cell.lastIndex = text.startsWith('\uFEFF') ? 1 : 0
  for (;;) {
    const found = cell.exec(text)
    demand(found && names.length < MOST_COLUMNS)
    const name = found[1]?.replaceAll('""', '"') ?? found[2]!
    demand(name && name.length <= LONGEST_NAME && !names.includes(name))
    names.push(name)
    if (found[3] !== ',') return names
  }
}

export interface AccountingImportBody {
  connectionRevision: string
  sourceGeneration: number
  sourceScope: string
  format: 'JSON' | 'CSV'
  rows?: object[]
  csv?: string
  columns?: ColumnMap
  /** Stands for the text that was sent, to the letter. */
  evidence: { format: 'JSON' | 'CSV'; sha256: string }
}
