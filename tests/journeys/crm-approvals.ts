import { afterAll, beforeAll, expect, test } from 'vitest'
import type { ApprovalRules } from '#common/crm/commercial/approval/records.ts'
import { newSeries } from '#common/office/numbering.ts'
import { openCrmServer } from '#tests/crmServer.ts'
import { ask, visit } from '#tests/journey.ts'
import { taskEdit } from '#tests/taskEdit.ts'

let server: Awaited<ReturnType<typeof openCrmServer>>
beforeAll(async () => {
  server = await openCrmServer()
})
afterAll(() => server?.stop())

type Page = Awaited<ReturnType<typeof visit>>
const call = async (page: Page, name: string, input: object) =>
  (await ask(page, 'ada', `/functions/${name}`, input)).data
const line = { name: 'Harbour tour', unit: 'item', quantity: '40', unitPrice: '480', discountBps: 0, taxBps: 1000 }
const document = { currency: 'EUR', terms: 'Half is paid in January.', validUntil: null, lines: [line] }
const offer = async (page: Page, title: string): Promise<string> =>
  (await call(page, 'saveQuoteVersion', { title, customer_id: 'linden', document })).record_id

const none: ApprovalRules = {
  enabled: true,
  timezone: '',
  conditionMode: 'ANY',
  approvalMode: 'ANY',
  allowSelfApproval: false,
  documentRules: null,
  conditions: [],
  reviewers: [{ kind: 'USER', email: 'bea@example.com' }],
}
async function setPolicy(page: Page, change: Partial<ApprovalRules> = {}) {
  const headers = { authorization: 'Bearer ada', 'x-workspace-id': 'workspace' }
  const [policy] = await (await page.request.get('/api/entities/CrmApprovalPolicy', { headers })).json()
  await call(page, 'publishPolicy', { ...none, ...change, id: policy?.id, revision: policy?.record_revision })
}

test('an admin has typed prices approved, and a colleague finds the request at home, reads the quotation and approves it', async () => {
  const ada = await visit('/CRM?section=commercial-policy', { person: 'ada' }, server)
  await ada.getByRole('switch', { name: 'Quotations need an approval' }).click()
  await ada.getByRole('button', { name: 'Add condition' }).click()
  await ada.getByRole('menuitem', { name: 'A typed price, or another than the customer has' }).click()
  await ada.getByLabel('Add a colleague').click()
  await ada.getByRole('option', { name: /Bea/ }).click()
  await ada.getByRole('button', { name: 'Publish' }).click()
  await ada.getByRole('button', { name: 'Approval policy history' }).waitFor()

  const id = await offer(ada, 'Harbour tours')
  await ada.goto(`/CRM?section=quotes&record=${id}`)
  await ada.getByText('Typed price: 480 EUR').waitFor()
  await ada.getByRole('button', { name: 'Request internal approval' }).click()
  await ada.getByRole('checkbox', { name: 'I have checked version 1 with its prices and terms.' }).check()
  await ada.getByRole('dialog').getByRole('button', { name: 'Request internal approval' }).click()
  await ada.getByRole('button', { name: 'Cancel request' }).waitFor()

  const bea = await visit('about:blank', { person: 'bea' }, server)
  await bea.request.put('/api/auth/simple-view/mode', {
    headers: { authorization: 'Bearer bea' },
    data: { revision: 1, value: true, introduction: { revision: 1, value: true } },
  })
  await bea.goto('/')
  await bea.getByText('Ada asks you to approve this: Harbour tours').first().click()
  await bea.getByRole('cell', { name: '21,120' }).waitFor()
  await bea.getByRole('checkbox', { name: 'I have checked version 1 with its prices and terms.' }).check()
  await bea.getByRole('textbox', { name: 'Evidence' }).fill('Forty at 480 still pay the crew.')
  await bea.getByRole('button', { name: 'Approve' }).click()
  await ada.getByRole('button', { name: 'Issue current quotation' }).waitFor()
  const activity = ada.getByRole('region', { name: 'Customer activity' })
  await activity.getByText('Forty at 480 still pay the crew.').waitFor()
})

test('a number that was reserved while the answer got lost is there once, stands on the issued quotation, and is found', async () => {
  const ada = await visit('about:blank', { person: 'ada' }, server)
  await setPolicy(ada, { enabled: false })
  const workspace_id = 'workspace'
  await call(ada, 'configureOrganization', { workspace_id, revision: 0, enabled: true, head_email: '' })
  const pattern = { prefix: 'Q', includeYear: false, annualReset: false, documentKind: 'CrmRecord' }
  await call(ada, 'saveSeries', { workspace_id, reason: '', series: { ...newSeries, name: 'Quotations', ...pattern } })

  const id = await offer(ada, 'Evening tours')
  await ada.goto(`/CRM?section=quotes&record=${id}`)
  const state = ada.getByRole('region', { name: 'Pricing, approval and issue' })
  await state.getByRole('button', { name: 'More' }).click()
  await ada.getByRole('menuitem', { name: 'Reserve quotation number' }).click()
  const dialog = ada.getByRole('dialog', { name: 'Reserve quotation number' })
  await dialog.getByRole('checkbox').check()
  await ada.route('**/functions/reserveNumber', route => route.fetch().then(() => route.abort()))
  await dialog.getByRole('button', { name: 'Reserve quotation number' }).click()
  await dialog.getByRole('button', { name: 'Check original request' }).waitFor()
  await ada.unroute('**/functions/reserveNumber')
  await ada.reload()
  await ada.getByRole('button', { name: 'Check original request' }).click()
  await ada.getByText('Q-1000').first().waitFor()

  await state.getByRole('button', { name: 'Issue current quotation' }).click()
  const issue = ada.getByRole('dialog', { name: 'Issue current quotation' })
  await issue.getByText('Q-1000').waitFor()
  await issue.getByRole('checkbox').check()
  await issue.getByRole('button', { name: 'Issue current quotation' }).click()
  await issue.waitFor({ state: 'detached' })
  const { data: found } = await ask(ada, 'ada', '/functions/searchRegistry', { workspace_id, search: 'Q-', cursor: '' })
  expect(found.items).toMatchObject([{ number: 'Q-1000', title: 'Evening tours' }])
})

test('on a phone, in Persian, a colleague opens a request from its notification and rejects it, and who has asked reads why', async () => {
  const ada = await visit('about:blank', { person: 'ada' }, server)
  await setPolicy(ada)
  const record_id = await offer(ada, 'Night tours')
  await call(ada, 'requestApproval', { record_id, version: 1 })

  const bea = await visit('/Inbox', { person: 'bea', language: 'fa', width: 390 }, server)
  await bea.getByText('Night tours').first().click()
  await bea.getByRole('dialog').getByText('باز کردن', { exact: true }).click()
  await bea.getByRole('textbox', { name: 'مدرک یا دلیل' }).fill('شب‌ها قایق نداریم.')
  await bea.getByRole('checkbox', { name: 'نسخهٔ ۱ را با قیمت‌ها و شرایطش بررسی کردم.' }).check()
  await bea.getByRole('button', { name: 'رد', exact: true }).click()
  await bea.getByText('همکاران رد کردند').waitFor()

  await ada.goto(`/CRM?section=quotes&record=${record_id}`)
  const state = ada.getByRole('region', { name: 'Pricing, approval and issue' })
  await state.getByText('شب‌ها قایق نداریم.').waitFor()
  expect(await state.getByRole('button', { name: 'Request internal approval' }).count()).toBe(0)
})

test('an admin approves a template with a text and a signature, and who may not open the task of a PDF finds no trace of it', async () => {
  const ada = await visit('/CRM?section=quote-templates', { person: 'ada' }, server)
  await ada.getByRole('button', { name: 'New template' }).click()
  const editor = ada.getByRole('dialog', { name: 'New template' })
  await editor.getByRole('textbox', { name: 'Name', exact: true }).fill('Official')
  await editor.getByRole('checkbox', { name: 'Customize public layout' }).check()
  await editor.getByRole('button', { name: 'Add text / binding' }).click()
  await editor.getByRole('textbox', { name: 'English block text' }).fill('We look forward to your visit.')
  await editor.getByRole('button', { name: 'Add signature space' }).click()
  const preview = editor.frameLocator('iframe')
  await preview.getByText('We look forward to your visit.').waitFor()
  await preview.getByText('Name, date and signature').waitFor()
  await editor.getByRole('checkbox', { name: 'Publish this: it counts from now on' }).check()
  await editor.getByRole('button', { name: 'Publish', exact: true }).click()
  await editor.waitFor({ state: 'detached' })
  await ada.goBack() // past all that the preview has shown
  expect(ada.url()).toBe('about:blank')

  const record_id = await offer(ada, 'Morning tours')
  await call(ada, 'shareRecord', { record_id, reader_emails: [], editor_emails: ['bea@example.com'] })
  const { id: list_id } = await ask(ada, 'ada', '/entities/List', { name: 'Paper', space_id: 'studio' })
  await ask(ada, 'ada', '/tasks/paper/edits', taskEdit({ title: 'Papers', list_id, is_private: true }, 'create'))
  await call(ada, 'linkResource', { record_id, source_entity: 'Task', source_id: 'paper', linked: true })
  await ada.goto(`/CRM?section=quotes&record=${record_id}`)
  await ada.getByRole('button', { name: 'Save as PDF in a task' }).click()
  const dialog = ada.getByRole('dialog', { name: 'Save as PDF in a task' })
  await dialog.getByRole('combobox', { name: 'PDF language' }).click()
  await ada.getByRole('option', { name: 'فارسی' }).click()
  await dialog.getByRole('button', { name: 'Create and save' }).click()
  await ada.getByRole('region', { name: 'Quotation PDF' }).getByText('quotation-v1-fa.pdf').waitFor()

  const bea = await visit(`/CRM?section=quotes&record=${record_id}`, { person: 'bea', language: 'en' }, server)
  await bea.getByRole('button', { name: 'Save as PDF in a task' }).waitFor()
  expect(await bea.locator('body').innerText()).not.toMatch(/quotation-v1-fa|Papers/)
})
