import { createHash } from 'node:crypto'
import type { RecordOf } from '#common/core/records.ts'
import type { AssociationReview, ImportPreview } from '#common/crm/accounting/functions.ts'
import type { AccountingFacts } from '#common/crm/accounting/records.ts'

/** Calls a function of the server in the name of somebody who configures the CRM. */
type Ask = (name: string, input: object) => Promise<unknown>

type Said = Partial<AccountingFacts> & { resourceType?: string; externalId: string; version?: string; asOf?: string }

/** What an accounting program says of one record, as a row of a JSON file. */
export const sampleRow = ({ resourceType = 'INVOICE', externalId, version = '1', asOf, ...facts }: Said) => ({
  resourceType,
  externalId,
  sourceGeneration: '1',
  sourceVersion: version,
  asOf: asOf ?? '2026-03-01T09:00:00.000Z',
  facts: { status: 'POSTED', ...facts },
})

const invoice = { accountExternalId: 'C-1', currency: 'EUR', amountUnit: 'EUR', issuedOn: '2026-02-01' }

/** The account of a customer with two invoices: of the first 40 of 100 euros are left to pay, and the second is paid. */
export const sampleRows = [
  sampleRow({ resourceType: 'CUSTOMER_ACCOUNT', externalId: 'C-1', status: 'ACTIVE', label: 'Linden' }),
  sampleRow({
    ...invoice,
    externalId: 'I-1',
    number: '2026-001',
    total: '100',
    paid: '60',
    outstanding: '40',
    net: '80',
    dueOn: '2026-03-01',
  }),
  sampleRow({
    ...invoice,
    externalId: 'I-2',
    number: '2026-002',
    status: 'PAID',
    total: '50',
    paid: '50',
    outstanding: '0',
    net: '40',
    paidOn: '2026-02-20',
  }),
]

/** Brings in rows as somebody does who has reviewed a file with them. */
export const importRows = (ask: Ask, connection: RecordOf<'CrmAccountingConnection'>, rows: object[]) =>
  importFile(ask, connection, 'JSON', JSON.stringify(rows), { rows })

/** The same with a table, whose columns have the names that people need not choose. */
export function importTable(ask: Ask, connection: RecordOf<'CrmAccountingConnection'>, [names, ...rows]: string[][]) {
  const csv = [names!, ...rows].map(cells => cells.join()).join('\n')
  return importFile(ask, connection, 'CSV', csv, { csv, columns: Object.fromEntries(names!.map(name => [name, name])) })
}

async function importFile(
  ask: Ask,
  { id, record_revision, sourceGeneration }: RecordOf<'CrmAccountingConnection'>,
  format: 'JSON' | 'CSV',
  text: string,
  said: object,
) {
  const body = {
    connection_id: id,
    connectionRevision: record_revision,
    sourceGeneration,
    sourceScope: 'Main branch',
    format,
    ...said,
    evidence: { format, sha256: createHash('sha256').update(text).digest('hex') },
  }
  const preview = (await ask('importPreview', body)) as ImportPreview
  const stored = (await ask('importCommit', { ...body, reviewHash: preview.reviewHash })) as { stored: number }
  return { preview, ...stored }
}

/** Says that an account of the accounting system is this customer's. */
export async function bindAccount(ask: Ask, customer_id: string, resource_id: string) {
  const account = { customer_id, resource_id }
  const { reviewHash } = (await ask('reviewBinding', account)) as AssociationReview
  return (await ask('saveBinding', { ...account, reviewHash })) as RecordOf<'CrmAccountingBinding'>
}

/** Connects an accounting system whose account with two invoices is this customer's: see `sampleRows`. */
export async function addSampleInvoices(
  ask: Ask,
  customer_id: string,
  findResources: (connection_id: string) => Promise<RecordOf<'CrmAccountingResource'>[]>,
) {
  const connection = (await ask('createConnection', {
    name: 'Books',
    mode: 'REFERENCE_IMPORT',
    providerInstance: 'books',
    legalEntityNamespace: 'main',
  })) as RecordOf<'CrmAccountingConnection'>
  await importRows(ask, connection, sampleRows)
  const resources = await findResources(connection.id)
  const of = (externalId: string) => resources.find(each => each.externalId === externalId)!
  const binding = await bindAccount(ask, customer_id, of('C-1').id)
  return { connection, binding, account: of('C-1'), open: of('I-1'), paid: of('I-2') }
}
