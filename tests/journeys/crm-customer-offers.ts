/*
 * Tests what a seller and a customer see of each other's steps: quotations, a survey, a shared
 * file and a referral, and at the end how a quotation page behaves when one request hangs. One
 * server lasts for the whole file, so queues, lists and Una's portal access outlive the test that
 * made them. Each test prepares its records through direct calls, then uses the pages for the
 * steps it is about. The seller's page often stays open while the customer acts, so that changes
 * have to arrive there without a reload.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { newQuoteTemplate } from '#common/crm/commercial/paper/records.ts'
import { openCrmServer } from '#tests/crmServer.ts'
import { ask, visit } from '#tests/journey.ts'
import { taskEdit } from '#tests/taskEdit.ts'

let server: Awaited<ReturnType<typeof openCrmServer>>
beforeAll(async () => {
  server = await openCrmServer()
})
afterAll(() => server?.stop())

type Page = Awaited<ReturnType<typeof visit>>
/**
 * Sends as ada unless another person is named, whichever page is passed, and returns only the data
 * of the answer.
 */
const call = async (page: Page, name: string, input: object, person = 'ada') =>
  (await ask(page, person, `/functions/${name}`, input)).data

/** Una joins the page of Linden, if she has not yet. */
async function join(ada: Page) {
  const email = 'una@example.com'
  const { id: invite_id } = await call(ada, 'invitePortalCustomer', {
    customer_id: 'linden',
    email,
    label: 'Linden Shipyard',
    hours: 24,
  })
  await call(ada, 'joinPortal', { workspace_id: 'workspace', invite_id }, 'una')
}

test('a seller sends a link to a quotation, and the customer reads the PDF elsewhere, comes back and accepts it', async () => {
  const ada = await visit('about:blank', { person: 'ada' }, server)
  await join(ada)
  // Without discount or tax this comes to 120 × 270 = 32,400, the total expected after the
  // acceptance.
  const line = { name: 'Winter pass', unit: 'item', quantity: '120', unitPrice: '270', discountBps: 0, taxBps: 0 }
  const document = { currency: 'EUR', terms: 'Paid within 30 days.', validUntil: null, lines: [line] }
  const stage = { key: 'offer', name: 'Offer', category: 'OPEN', probability: 50 }
  const { stages } = await call(ada, 'configurePipeline', { name: 'Passes', stages: [stage] })
  const asked = { kind: 'DEAL', title: 'Winter passes', customer_id: 'linden', stage_id: stages[0].id }
  // The deal starts with 50,000, unlike the quotation, so that there is a difference to be
  // reported once the customer accepts.
  const deal = await call(ada, 'saveRecord', { ...asked, amount: '50000', currency: 'EUR' })
  const { record_id } = await call(ada, 'saveQuoteVersion', { deal_id: deal.id, document })
  await call(ada, 'issueQuotation', { record_id, version: 1 })
  const { id: list_id } = await ask(ada, 'ada', '/entities/List', { name: 'Paper', space_id: 'studio' })
  // The path gives the task its id, paper. The link to the quotation and the making of the PDF
  // both refer to it, so the task has to exist before them.
  await ask(ada, 'ada', '/tasks/paper/edits', taskEdit({ title: 'Papers', list_id }, 'create'))
  await call(ada, 'linkResource', { record_id, source_entity: 'Task', source_id: 'paper', linked: true })
  // Publishing returns the version that the PDF call must name together with the template's id.
  const template = await call(ada, 'saveQuoteTemplate', { ...newQuoteTemplate, name: 'Official', publish: true })
  await call(ada, 'createQuotePdf', {
    record_id,
    version: 1,
    language: 'en',
    task_id: 'paper',
    template_id: template.id,
    template_version: template.version,
  })

  await ada.goto(`/CRM?section=quotes&record=${record_id}`)
  // A locator is looked up anew at each use, so this one also serves after ada has gone to another
  // quotation further down.
  const links = ada.getByRole('region', { name: 'Secure customer quotation acceptance' })
  await links.getByRole('button', { name: 'Create acceptance link' }).click()
  const dialog = ada.getByRole('dialog', { name: 'Review acceptance link' })
  await dialog.getByLabel('Accepting party name').fill('Una Linden')
  await dialog.getByRole('button', { name: 'Review original quotation' }).click()
  await dialog.getByText('Paid within 30 days.').waitFor()
  await dialog.getByRole('checkbox').check()
  await dialog.getByRole('button', { name: 'Create acceptance link' }).click()
  // Reading the attribute waits for the link to appear, so nothing else has to wait for its
  // creation.
  const address = await links.getByRole('link', { name: 'Open quotation link' }).getAttribute('href')
  await links.getByText('Awaiting acceptance').waitFor()

  // Una opens the link in a page of her own, as narrow as a phone.
  const una = await visit(address!, { person: 'una', width: 390 }, server)
  await una.getByText('Una Linden').waitFor()
  // The wait is set up before the click, since a download that starts at once would otherwise be
  // missed. It is awaited only afterwards, as nothing comes before the click.
  const download = una.waitForEvent('download')
  await una.getByRole('button', { name: 'Download original quotation PDF' }).click()
  expect((await download).suggestedFilename()).toBe('Approved quotation.pdf')
  await una.getByRole('checkbox').check()
  // Stands for leaving the window to read the PDF. The box is not ticked again afterwards, so the
  // tick has to survive this for the acceptance to work.
  await una.evaluate(() => window.dispatchEvent(new Event('blur')))
  await una.getByRole('button', { name: 'Accept original quotation' }).click()
  await una.getByText('This original quotation version was accepted once.').waitFor()
  await una.goto('/CustomerPortal/workspace')
  await una.getByRole('button', { name: /Winter passes/ }).click()
  const kept = una.waitForEvent('download')
  await una.getByRole('button', { name: 'Download original quotation PDF' }).click()
  expect((await kept).suggestedFilename()).toBe('Approved quotation.pdf')

  // Ada's page has not been reloaded since the link was made; the acceptance has to reach it by
  // itself.
  await links.getByText('Accepted', { exact: true }).waitFor()
  await ada.getByText('Una Linden · Approved quotation.pdf').first().waitFor()
  await ada.goto('/Inbox')
  await ada.getByText('The customer has accepted this: Winter passes').first().click()
  await ada.getByText('The customer has accepted 32,400 EUR, and the deal says 50,000 EUR.').waitFor()
  await ada.getByRole('button', { name: 'Use the accepted total' }).click()
  const read = () => ask(ada, 'ada', '/entities/CrmRecord/filter', { query: { id: deal.id } })
  // The click returns before the deal is saved, so the record is read until it has the new amount.
  // The array also demands exactly one record.
  await expect.poll(read).toMatchObject([{ amount: '32400.00' }])

  // What is accepted stays, and another quotation changes it.
  await ada.goto(`/CRM?section=quotes&record=${record_id}`)
  await ada.getByRole('button', { name: 'More' }).first().click()
  expect(await ada.getByRole('menuitem', { name: 'New version' }).count()).toBe(0)
  await ada.getByRole('menuitem', { name: 'Amend' }).click()
  // Only the quantity changes: 100 × 270 gives the 27,000.00 expected below.
  await ada.getByRole('dialog').getByLabel('Quantity', { exact: true }).fill('100')
  await ada.getByRole('dialog').getByRole('button', { name: 'Save quotation' }).click()
  await ada.getByRole('region', { name: 'Quotation versions' }).getByText('27,000.00 EUR').waitFor()
  await ada.getByRole('link', { name: 'Winter passes' }).first().waitFor()

  // Once the customer has accepted that too, it has the place of the first one, also on their own page.
  const about = { record_id: new URL(ada.url()).searchParams.get('record'), version: 1 }
  await call(ada, 'issueQuotation', about)
  // This offer names the same accepted quotation as the amendment does, so the two compete for one
  // place. It keeps the first quantity and thus a total of 32,400, which tells it apart from the
  // amendment's 27,000.
  const amending = { ...document, amendsQuoteId: record_id }
  const other = await call(ada, 'saveQuoteVersion', { deal_id: deal.id, title: 'Summer passes', document: amending })
  await call(ada, 'issueQuotation', { record_id: other.record_id, version: 1 })
  // Ada records this answer herself with her evidence, so the amendment needs no PDF or acceptance
  // link.
  await call(ada, 'noteQuoteAnswer', { ...about, status: 'ACCEPTED', evidence: 'By telephone' })
  await ada.goto(`/CRM?section=quotes&record=${record_id}`)
  await ada.getByText('The customer has accepted another quotation in place of this one').waitFor()
  await una.goto('/CustomerPortal/workspace')
  // The first quotation stays readable for the customer and keeps its note of acceptance, although
  // another now holds its place.
  await una.getByRole('button', { name: /A later quotation has taken its place/ }).click()
  await una.getByText('This original quotation version was accepted once.').waitFor()

  // Whatever else was offered in that place is over, and the deal shows what holds.
  await ada.goto(`/CRM?section=quotes&record=${other.record_id}`)
  await ada.getByText('The customer has accepted another quotation in place of this one').waitFor()
  await links.getByText('The customer can no longer accept this version.').waitFor()
  // Looked at only after the message above has appeared, when the region is known to have loaded.
  expect(await links.getByRole('button', { name: 'Create acceptance link' }).count()).toBe(0)
  await ada.goto(`/CRM?section=deals&record=${deal.id}`)
  // The deal shows the amendment's total, not the 32,400 of the first quotation or of the offer
  // that lost.
  await ada.getByRole('region', { name: 'Quotation', exact: true }).getByText('27,000.00 EUR').waitFor()
  await ada.getByRole('list', { name: 'Other quotations' }).getByText('Another was accepted').waitFor()

  // Its next version takes the place of that.
  await ada.goto(`/CRM?section=quotes&record=${other.record_id}`)
  await ada.getByRole('button', { name: 'More' }).first().click()
  await ada.getByRole('menuitem', { name: 'New version' }).click()
  // The new version is pointed at the quotation that was accepted last, instead of the one whose
  // place is already taken.
  await ada.getByRole('dialog').getByRole('button', { name: 'Amend that one' }).click()
  await ada.getByText(/^Once accepted, this takes the place of/).waitFor()
  await ada.getByRole('dialog').getByRole('button', { name: 'Save version 2' }).click()
  await ada.getByRole('dialog').waitFor({ state: 'detached' })
  // The notice has to go away once version 2 is saved, since that version now follows the accepted
  // amendment.
  await ada.getByText('The customer has accepted another quotation in place of this one').waitFor({ state: 'detached' })
})

test('a customer gives one star of five, and a second press leads to the task of winning them back', async () => {
  const ada = await visit('about:blank', { person: 'ada' }, server)
  await join(ada)
  await ada.goto('/CRM?section=companies&customer=linden')
  await ada.getByRole('button', { name: 'Record: una@example.com, Service replies' }).click()
  const consent = ada.getByRole('dialog')
  await consent.getByLabel('Consent status').click()
  await ada.getByRole('option', { name: 'Permitted' }).click()
  await consent.getByLabel('Evidence, method and time of customer instruction').fill('On the phone')
  await consent.getByRole('button', { name: 'Save' }).click()
  await consent.waitFor({ state: 'detached' })
  const { id: target_list_id } = await ask(ada, 'ada', '/entities/List', {
    name: 'Surveys',
    space_id: 'studio',
    list_type: 'form',
  })
  const elements = [{ id: 'stars', type: 'RATING', label: 'How was it?' }]
  const schema_json = { title: 'Gate repair', pages: [{ id: 'page', title: '', elements }], settings: {} }
  const form = await call(ada, 'saveForm', { name: 'Gate repair', target_list_id, schema_json })
  // The form is published without being made public; Una reaches it through her portal after the
  // invitation.
  await call(ada, 'publishForm', { formId: form.id, makePublic: false })
  const stage = { key: 'open', name: 'Open', category: 'OPEN', probability: 50 }
  const { stages } = await call(ada, 'configurePipeline', { name: 'Sales', stages: [stage] })
  const asked = { kind: 'DEAL', title: 'Gates', customer_id: 'linden', stage_id: stages[0].id }
  const deal = await call(ada, 'saveRecord', asked)
  // This list has to exist before the follow-up dialog is opened, where it is chosen as the
  // destination.
  await ask(ada, 'ada', '/entities/List', { name: 'Recovery', space_id: 'studio' })

  await ada.goto(`/CRM?section=deals&record=${deal.id}`)
  const feedback = ada.getByRole('region', { name: 'Customer satisfaction and feedback' })
  await feedback.getByRole('button', { name: 'Invite to a survey' }).click()
  await ada.getByRole('dialog').getByRole('button', { name: 'Invite', exact: true }).click()
  await feedback.getByText('No answer yet').waitFor()

  const una = await visit('/CustomerPortal/workspace', { person: 'una' }, server)
  await una.getByRole('button', { name: /Gate repair/ }).click()
  // Without the exact match, any button with a 1 somewhere in its name would fit as well.
  await una.getByRole('button', { name: '1', exact: true }).click()
  await una.getByRole('button', { name: 'Submit' }).click()
  await una.getByText('Thank you. Your answers have arrived.').waitFor()

  await feedback.getByText('Rating: 1', { exact: true }).waitFor()
  await feedback.getByRole('button', { name: 'Create one reviewed recovery Task' }).click()
  const dialog = ada.getByRole('dialog', { name: 'Create follow-up task' })
  await dialog.getByRole('button', { name: 'Destination list' }).click()
  await ada.getByRole('option', { name: 'Recovery' }).first().click()
  await dialog.getByRole('button', { name: 'Create and connect task' }).click()
  await feedback.getByRole('link', { name: 'Review customer recovery' }).waitFor()
  // The link to the task has taken the button's place, so a second recovery task cannot be started
  // from here.
  expect(await feedback.getByRole('button', { name: 'Create one reviewed recovery Task' }).count()).toBe(0)
})

test('a customer gets a file with their ticket, and tells of somebody else who becomes a lead', async () => {
  const ada = await visit('about:blank', { person: 'ada' }, server)
  await join(ada)
  const queue = await call(ada, 'configureQueue', { name: 'Support', timezone: 'UTC' })
  const asked = { kind: 'TICKET', title: 'Wrong address', customer_id: 'linden', queue_id: queue.id }
  const { id: record_id } = await call(ada, 'saveRecord', asked)
  // Una's account is known to the portal by an id of its own, and the ticket is shared with that
  // id, not with her email address.
  const [account] = await call(ada, 'listPortalAccounts', { record_id })
  const share = { record_id, principal_id: account.id, label: 'Invoice', can_reply: true, hours: 24 }
  await call(ada, 'sharePortalCase', share)
  // The upload is a multipart request sent past the usual helper, so the person and the workspace
  // have to be given by hand.
  const headers = { authorization: 'Bearer ada', 'x-workspace-id': 'workspace' }
  const file = { name: 'invoice.txt', mimeType: 'text/plain', buffer: Buffer.from('The new invoice') }
  const sent = await ada.request.post('/api/uploads', {
    headers,
    multipart: { purpose: 'task_attachment', file },
  })
  const { file_url } = await sent.json()
  const { id: list_id } = await ask(ada, 'ada', '/entities/List', { name: 'Invoices', space_id: 'studio' })
  // The upload alone belongs to no task. Its address goes into the attachment here, and linking
  // that task to the ticket is what lets the dialog below offer the file.
  const attachments = [{ id: 'invoice', file_url, file_name: 'invoice.txt', file_type: 'text/plain' }]
  await ask(ada, 'ada', '/tasks/invoices/edits', taskEdit({ title: 'Invoices', list_id, attachments }, 'create'))
  await call(ada, 'linkResource', { record_id, source_entity: 'Task', source_id: 'invoices', linked: true })

  await ada.goto(`/CRM?section=tickets&record=${record_id}`)
  const files = ada.getByRole('region', { name: 'Approved customer resources' })
  await files.getByRole('button', { name: 'Share approved resource' }).click()
  const dialog = ada.getByRole('dialog', { name: 'Review file and audience' })
  await dialog.getByRole('combobox', { name: 'Original task file' }).click()
  await ada.getByRole('option', { name: /invoice.txt/ }).click()
  await dialog.getByRole('button', { name: 'Review original file' }).click()
  await dialog.getByRole('checkbox').check()
  await dialog.getByRole('button', { name: 'Share approved resource' }).click()
  await files.getByText('Reviewed sharing').waitFor()

  const intake = { customer_id: 'linden', queue_id: queue.id, owner_email: 'ada@example.com' }
  // Referrals are switched on while the intake itself stays off, so the referral form has to work
  // without it.
  await call(ada, 'savePortalIntake', { ...intake, enabled: false, referrals: true })
  const una = await visit('/CustomerPortal/workspace', { person: 'una' }, server)
  // Una finds the case by the label it was shared under; the ticket's own title, Wrong address,
  // does not contain this word.
  await una.getByRole('button', { name: /Invoice/ }).click()
  const download = una.waitForEvent('download')
  await una.getByRole('button', { name: 'Download approved resource: invoice.txt' }).click()
  expect((await download).suggestedFilename()).toBe('invoice.txt')

  const referrals = una.getByRole('region', { name: 'Partner referrals' })
  await referrals.getByRole('button', { name: 'Add' }).click()
  await una.getByLabel('Prospect name').fill('Mara')
  await una.getByLabel('Contact supplied by prospect').fill('mara@birch.example')
  await una.getByRole('checkbox').check()
  await una.getByRole('button', { name: 'Submit reviewed referral' }).click()
  await referrals.getByText('Mara').waitFor()
  await ada.goto('/CRM?section=leads')
  // The referral becomes a lead without any step by ada in between.
  await ada.getByText('Mara').first().waitFor()
})

test('one part of a quotation that never answers keeps the others out of sight only for a while', async () => {
  const ada = await visit('about:blank', { person: 'ada' }, server)
  const line = { name: 'Day pass', unit: 'item', quantity: '1', unitPrice: '9', discountBps: 0, taxBps: 0 }
  const { record_id } = await call(ada, 'saveQuoteVersion', {
    title: 'Day',
    customer_id: 'linden',
    document: { currency: 'EUR', terms: '', validUntil: null, lines: [line] },
  })
  // The handler neither continues nor aborts the request, so it stays open without an answer or an
  // error.
  await ada.route('**/functions/readiness', () => {})
  await ada.goto(`/CRM?section=quotes&record=${record_id}`)
  const below = ada.getByText('Day pass', { exact: true }).last()
  // Waiting for attached asks only that the line is in the document, which is true while it is
  // still hidden. The usual wait for visibility would pass over the very state that is checked
  // next.
  await below.waitFor({ state: 'attached' })
  expect(await below.isVisible()).toBe(false)
  // The while is over at once. It counts for those too who want no motion, as here.
  await ada.evaluate(() => document.getAnimations().forEach(animation => animation.finish()))
  await below.waitFor()
})
