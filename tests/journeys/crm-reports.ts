/*
 * Checks what leaves the CRM as a file or a figure, and that it holds no more than its reader may
 * see. The tests share one server and run in order, which matters because the second gives Bea a
 * permission that the first expects her to lack. Data is set up by requests, while exports,
 * reports and the chart are used in the page. Downloads are read from disk and compared as text.
 */
import { readFileSync } from 'node:fs'
import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { openCrmServer } from '#tests/crmServer.ts'
import { ask, visit } from '#tests/journey.ts'

let server: Awaited<ReturnType<typeof openCrmServer>>
// void keeps the server from becoming the return value of the hook, where Vitest would look for a
// clean-up function.
beforeAll(async () => void (server = await openCrmServer())) // once the application is built
afterAll(() => server.stop())

async function readDownload(page: Page, button: string) {
  // The wait for the download starts before the click, since an event fired earlier would be
  // missed. path then resolves once the file is complete.
  const [download] = await Promise.all([
    page.waitForEvent('download'),
    page.getByRole('button', { name: button }).click(),
  ])
  return readFileSync(await download.path(), 'utf8')
}

test('Ada exports a segment with its Persian names, and Bea, who may not, finds no button and is refused', async () => {
  const ada = await visit('about:blank', { person: 'ada' }, server)
  const call = async (name: string, input: object) => (await ask(ada, 'ada', `/functions/${name}`, input)).data
  await call('saveCustomer', { kind: 'PERSON', name: 'سارا مرادی' })
  const definition = { customers: null, records: [] }
  const { id } = await call('saveSegment', { name: 'Everybody', visibility: 'WORKSPACE', definition })

  const address = `/CRM?section=segments&record=${id}`
  await ada.goto(address)
  await ada.getByRole('button', { name: 'Export CSV' }).click()
  await ada.getByRole('checkbox', { name: /I have checked/ }).click()
  const file = await readDownload(ada, 'Download CSV')
  expect(file).toMatch(/^\uFEFF"Ririda customer ID","Name"/) // by this mark spreadsheet programs know the letters
  expect(file).toContain('"سارا مرادی"')

  const bea = await visit(address, { person: 'bea' }, server)
  await bea.getByRole('heading', { name: /customers match your access/ }).waitFor()
  // count does not wait, so the heading above has to appear first. Otherwise 0 could simply mean
  // that the page was not drawn yet.
  expect(await bea.getByRole('button', { name: 'Export CSV' }).count()).toBe(0)
  // The missing button is not enough, so the server is asked directly. For a refused request ask
  // gives the status number in place of the data.
  expect(await ask(bea, 'bea', '/functions/previewExport', { source: 'CUSTOMERS', segment_id: id })).toBe(403)
})

test('Ada and Bea get a report of the deals that each may read, until Ada revokes that of Bea', async () => {
  const ada = await visit('about:blank', { person: 'ada' }, server)
  const call = async (person: string, name: string, input: object) =>
    (await ask(ada, person, `/functions/${name}`, input)).data
  // The list holds crm.access as well as data.export, so that Bea can both open the CRM and
  // receive an exported report.
  await call('ada', 'updateMembershipPermissions', {
    workspace_id: 'workspace',
    membership_id: 'member-bea',
    permissions: ['crm.access', 'data.export'],
  })
  const { stages } = await call('ada', 'configurePipeline', {
    name: 'Sales',
    stages: ['New', 'Offer'].map(name => ({ key: name.toLowerCase(), name, category: 'OPEN', probability: 10 })),
  })
  // Both deals share customer and stage and differ only in who saved them, so that alone decides
  // what Bea finds in her report.
  const add = (person: string, title: string) =>
    call(person, 'saveRecord', { kind: 'DEAL', title, customer_id: 'linden', stage_id: stages[0].id })
  await add('ada', 'A secret ferry')
  await add('bea', 'A small boat')

  await ada.goto('/CRM?section=report-jobs')
  async function order(frequency: string, button: string) {
    await ada.getByRole('button', { name: 'New report' }).click()
    const editor = ada.getByRole('dialog', { name: 'New report' })
    await editor.getByRole('combobox', { name: 'Report source' }).click()
    await ada.getByRole('option', { name: 'Deals' }).click()
    await editor.getByLabel('Recipients').click()
    await ada.getByRole('option', { name: /Bea/ }).click()
    // The list of recipients stays open after a choice, so it is closed before the next field is
    // used.
    await ada.keyboard.press('Escape')
    await editor.getByRole('combobox', { name: 'Frequency' }).click()
    await ada.getByRole('option', { name: frequency }).click()
    await editor.getByRole('checkbox', { name: /I have checked/ }).click()
    await editor.getByRole('button', { name: button }).click()
    await editor.waitFor({ state: 'detached' })
  }
  await order('Each Monday', 'Schedule report')
  await ada.getByRole('region', { name: 'Scheduled' }).getByRole('cell', { name: 'Each Monday' }).waitFor()
  await order('Once, now', 'Make report')
  expect(await readDownload(ada, 'Download original CSV')).toContain('A secret ferry')

  const bea = await visit('/Inbox', { person: 'bea' }, server)
  await bea.getByText('A CRM report is ready').click()
  await bea.getByRole('button', { name: 'Open', exact: true }).click()
  const file = await readDownload(bea, 'Download original CSV')
  // Ada ordered the report, and her own file holds the secret ferry. Bea's file is another one,
  // made from the deals that she may read.
  expect(file).toContain('A small boat')
  expect(file).not.toContain('A secret ferry')

  await ada.getByRole('button', { name: 'Revoke report for Bea' }).click()
  await bea.getByRole('cell', { name: 'Revoked' }).waitFor()
  expect(await bea.getByRole('button', { name: 'Download original CSV' }).count()).toBe(0)
  // The address of Bea's page holds the id of her file. With it she asks for the download past the
  // page, and gets 409 because the report is revoked.
  const file_id = new URL(bea.url()).searchParams.get('record')
  expect(await ask(bea, 'bea', '/functions/downloadReport', { file_id })).toBe(409)
})

test('Ada sees how far the deals of this quarter came, and opens those that ended at “Offer”', async () => {
  const ada = await visit('about:blank', { person: 'ada' }, server)
  const call = async (name: string, input: object) => (await ask(ada, 'ada', `/functions/${name}`, input)).data
  const stage = (name: string, category = 'OPEN') => ({ key: name.toLowerCase(), name, category, probability: 50 })
  const { id, stages } = await call('configurePipeline', {
    name: 'Boats',
    stages: [stage('New'), stage('Offer'), stage('Won', 'WON'), stage('Lost', 'LOST')],
  })
  // The numbers are positions in stages: 0 New, 1 Offer, 2 Won, 3 Lost. Too dear thus goes from
  // New to Offer to Lost. The moves are saved one after another, because their order is what the
  // report evaluates.
  for (const [title, ...way] of [
    ['Only asked', 0],
    ['Too dear', 0, 1, 3],
    ['Sold', 0, 1, 2],
  ] as const) {
    const [first, ...others] = way.map(at => stages[at].id)
    const { id: record_id } = await call('saveRecord', {
      kind: 'DEAL',
      title,
      customer_id: 'linden',
      stage_id: first,
    })
    for (const stage_id of others) await call('saveRecord', { record_id, stage_id })
  }
  await ada.goto(`/CRM?section=reports&pipeline=${id}`)
  // The 1 is Too dear. Sold also reached Offer but was won after it, and Only asked never left
  // New.
  await ada.getByRole('button', { name: 'Offer, Lost after that: 1' }).click()
  await ada.getByRole('dialog').getByRole('link', { name: 'Too dear' }).click()
  await ada.getByRole('heading', { name: 'Too dear' }).waitFor()
})
