import { expect, onTestFinished, test } from 'vitest'
import { makeMachineKey } from '#server/core/reach/machineKeys.ts'
import { openCrmServer } from '#tests/crmServer.ts'
import { visit } from '#tests/journey.ts'
import { odooKey, startOdooHost } from '#tests/odooHost.ts'
import { sampleRow } from '#tests/sampleInvoices.ts'

const head =
  'resourceType,externalId,sourceGeneration,sourceVersion,expectedResourceRevision,asOf,number,label,status,currency,amountUnit,total,paid,outstanding,accountExternalId'
const rows = [
  'CUSTOMER_ACCOUNT,C-7,1,1,,2026-12-01T08:00:00Z,,Sara Kazemi,ACTIVE,,,,,,',
  'INVOICE,I-1,1,1,,2026-12-01T08:00:00Z,2026-001,Spring order,Posted,EUR,EUR,1000,400,600,C-7',
  'INVOICE,I-2,1,1,,2026-12-01T08:00:00Z,2026-002,Repair,Paid,EUR,EUR,50,50,0,C-7',
]
// Boxes are ticked with a click here: while the server is asked anew whether somebody may use the CRM, it takes effect a moment later.
const books = { name: 'books.csv', mimeType: 'text/csv', buffer: Buffer.from([head, ...rows].join('\r\n')) }

test('what a file says of a customer stands on her page and on her deal, for those who may read the books', async () => {
  let key = ''
  const made = { home: 'workspace', purpose: 'api', name: 'Books', author: 'ada@example.com', until: null } as const
  const server = await openCrmServer({}, async database => {
    key = await makeMachineKey(database, { ...made, scopes: ['crm.accounting:ingest'] })
  })
  onTestFinished(() => server.stop())
  const { id: customer_id } = await server.call('saveCustomer', { kind: 'PERSON', name: 'Sara', contact_points: [] })
  const stages = [{ name: 'Enquiry', key: 'enquiry', category: 'OPEN', probability: 50 }]
  const pipeline = await server.call('configurePipeline', { name: 'Sales', stages })
  const deal = { kind: 'DEAL', title: 'Spring order', customer_id, stage_id: pipeline.stages[0].id }
  const { id: record_id } = await server.call('saveRecord', deal)

  const ada = await visit('/CRM?section=accounting', { person: 'ada' }, server)
  const dialog = ada.getByRole('dialog')
  await ada.getByRole('button', { name: 'New accounting connection' }).click()
  await dialog.getByRole('textbox', { name: 'Connection name' }).fill('Our books')
  await dialog.getByRole('combobox', { name: 'Connection mode' }).click()
  await ada.getByRole('option', { name: 'Authenticated system push' }).click()
  await dialog.getByRole('textbox', { name: 'Original accounting system or instance' }).fill('Books 2026')
  await dialog.getByRole('textbox', { name: 'Original legal entity namespace' }).fill('Blue Quay')
  await dialog.getByRole('button', { name: 'Save' }).click()
  await dialog.waitFor({ state: 'detached' })

  async function importBooks() {
    await ada.getByRole('tab', { name: 'Reviewed imports' }).click()
    await ada.getByLabel('File of the accounting program').setInputFiles(books)
    await ada.getByRole('textbox', { name: 'Source scope' }).fill('Main branch')
    await ada.getByRole('button', { name: 'Review this file' }).click()
  }
  await importBooks()
  await ada.getByRole('checkbox', { name: /^I reviewed this/ }).click()
  await ada.getByRole('button', { name: 'Import rows: 3' }).click()
  await ada.getByRole('link', { name: '2026-001' }).waitFor()
  await importBooks()
  await ada.getByText('All of this is here already.').waitFor()

  await ada.goto(`/CRM?section=phonebook&customer=${customer_id}`)
  const accounts = ada.getByRole('region', { name: 'Original accounting accounts' })
  await accounts.getByRole('button', { name: 'Bind exact original accounting account' }).click()
  await dialog.getByRole('combobox', { name: 'Customer account' }).click()
  await ada.getByRole('option', { name: /Sara Kazemi/ }).click()
  await dialog.getByRole('button', { name: 'Review this account' }).click()
  await dialog.getByRole('checkbox', { name: /^I reviewed this/ }).click()
  await dialog.getByRole('button', { name: 'Save reviewed change' }).click()
  const owed = accounts.getByLabel('Observed outstanding amount')
  await owed.getByText('600').waitFor()

  await ada.goto(`/CRM?section=deals&record=${record_id}`)
  const invoices = ada.getByRole('region', { name: 'Private case finance references' })
  await invoices.getByRole('button', { name: 'Associate original finance reference' }).click()
  await dialog.getByRole('combobox', { name: 'Invoice or payment' }).click()
  await ada.getByRole('option', { name: /2026-001/ }).click()
  await dialog.getByRole('button', { name: 'Review this reference' }).click()
  await dialog.getByRole('checkbox', { name: /^I reviewed this/ }).click()
  await dialog.getByRole('button', { name: 'Save reviewed change' }).click()
  await invoices.getByRole('link', { name: '2026-001' }).waitFor()

  // Bea may open the deal, and finds no invoice.
  const [invoice] = (await server.call('links', { record_id })) as { resource: { id: string } }[]
  await server.call('shareRecord', { record_id, editor_emails: ['bea@example.com'], reader_emails: [] })
  const bea = await visit(`/CRM?section=accounting&record=${invoice!.resource.id}`, { person: 'bea' }, server)
  await bea.getByText('This is not here').waitFor()
  await bea.goto(`/CRM?section=deals&record=${record_id}`)
  await bea.getByRole('heading', { name: 'Spring order' }).waitFor()
  expect(await server.call('links', { record_id }, 'bea')).toEqual([])
  expect(await server.call('getBalances', { customer_id, today: '2026-03-02' }, 'bea')).toEqual([])

  // Once her team may read the books, what the accounting program says shows on her open page.
  const team = await server.call('createTeam', {
    workspace_id: 'workspace',
    name: 'Collectors',
    member_emails: ['bea@example.com'],
  })
  const [connection] = await server.call('financialGrants', {}).then(Object.keys)
  await ada.goto('/CRM?section=accounting&tab=connections')
  await ada.getByRole('button', { name: 'Manage financial access' }).click()
  await dialog
    .getByRole('group', { name: team.name })
    .getByRole('checkbox', { name: 'Read financial references' })
    .click()
  await dialog.getByRole('button', { name: 'Save access' }).click()
  await dialog.waitFor({ state: 'detached' })
  await bea.goto(`/CRM?section=phonebook&customer=${customer_id}`)
  const hers = bea.getByLabel('Observed outstanding amount')
  await hers.getByText('600').waitFor()
  const paid = sampleRow({
    externalId: 'I-1',
    version: '2',
    asOf: '2026-12-02T08:00:00Z',
    number: '2026-001',
    accountExternalId: 'C-7',
    currency: 'EUR',
    amountUnit: 'EUR',
    total: '1000',
    paid: '650',
    outstanding: '250',
  })
  const credited = sampleRow({
    resourceType: 'CREDIT_NOTE',
    externalId: 'R-1',
    invoiceExternalId: 'I-1',
    accountExternalId: 'C-7',
    currency: 'EUR',
    amountUnit: 'EUR',
    total: '100',
  })
  const path = `/api/workspace-api/v1/workspace/crm/accounting/${connection}/observations`
  const push = (token: string) =>
    fetch(server.address + path, {
      method: 'POST',
      headers: { authorization: `Bearer ${token}`, 'content-type': 'application/json' },
      body: JSON.stringify({ sourceScope: 'Main branch', rows: [paid, credited] }),
    })
  expect((await push('forged')).status).toBe(403)
  expect(await (await push(key)).json()).toMatchObject({
    rows: [{ classification: 'UPDATE' }, { classification: 'NEW' }],
  })
  await hers.getByText('250').waitFor()
  await bea.getByRole('link', { name: 'R-1' }).waitFor()

  // She notes when Sara will pay. The day after, that stands in the work of whoever has the deal.
  const day = (at: number) => new Date(at).toISOString().slice(0, 10)
  const yesterday = day(Date.now() - 86_400_000)
  const [row] = (await server.call('listCollections', { today: yesterday }, 'bea')).rows
  const promise = { amount: '250', promisedOn: yesterday, note: 'By telephone', state: 'OPEN', reviewed: true }
  const about = { recordId: record_id, resourceId: row.id, observation: row.observation }
  await server.call('savePromise', { ...about, ...promise }, 'bea')
  await ada.goto('/CRM?section=my-work')
  await ada.getByText('Promise date has passed.').waitFor()
})

test('a draft invoice whose answer is lost is found at Odoo, once', async () => {
  const odoo = await startOdooHost()
  onTestFinished(() => odoo.stop())
  const server = await openCrmServer(odoo.settings)
  onTestFinished(() => server.stop())
  const ada = await visit('/CRM?section=accounting&tab=connections', { person: 'ada' }, server)
  const dialog = ada.getByRole('dialog')
  await ada.getByRole('button', { name: 'Connect Odoo invoicing' }).click()
  await dialog.getByRole('textbox', { name: 'Connection name' }).fill('Odoo')
  await dialog.getByRole('textbox', { name: 'Odoo login' }).fill(odooKey.login)
  await dialog.getByRole('textbox', { name: 'Odoo API key' }).fill(odooKey.apiKey)
  await dialog.getByRole('checkbox', { name: /^Enable reviewed draft/ }).check()
  await dialog.getByRole('button', { name: 'Verify and save connection' }).click()
  await dialog.waitFor({ state: 'detached' })

  await ada.goto('/CRM?section=phonebook&customer=linden')
  await ada.getByRole('button', { name: 'Bind exact original accounting account' }).click()
  await dialog.getByRole('combobox', { name: 'Customer account' }).click()
  await ada.getByRole('option', { name: 'Linden' }).click()
  await dialog.getByRole('button', { name: 'Review this account' }).click()
  await dialog.getByRole('checkbox', { name: /^I reviewed this/ }).click()
  await dialog.getByRole('button', { name: 'Save reviewed change' }).click()
  await dialog.waitFor({ state: 'detached' })

  const line = { name: 'Season pass', unit: 'piece', quantity: '3', unitPrice: '30', discountBps: 0, taxBps: 0 }
  const document = { currency: 'EUR', terms: '', validUntil: null, lines: [line] }
  const { record_id } = await server.call('saveQuoteVersion', { title: 'Passes', customer_id: 'linden', document })
  const version = { record_id, version: 1 }
  await server.call('issueQuotation', version)
  await server.call('noteQuoteAnswer', { ...version, status: 'ACCEPTED', evidence: 'Signed' })

  odoo.hooks.losesNext = true
  await ada.goto(`/CRM?section=quotes&record=${record_id}`)
  await ada.getByRole('button', { name: 'Create reviewed Odoo draft invoice' }).click()
  await dialog.getByRole('combobox', { name: 'Product and native unit' }).click()
  await ada.getByRole('option', { name: /Season pass/ }).click()
  await dialog.getByRole('button', { name: 'Review this invoice' }).click()
  await dialog.getByRole('checkbox', { name: /^I reviewed this/ }).click()
  await dialog.getByRole('button', { name: 'Create draft invoice' }).click()
  const drafts = ada.getByRole('region', { name: 'Original invoice operations' })
  await drafts.getByText('Original result unconfirmed').waitFor()
  await drafts.getByRole('button', { name: 'Read original provider result' }).click()
  await drafts.getByText('Original result confirmed').waitFor()
  expect(odoo.tables['account.move']).toHaveLength(1)
})
