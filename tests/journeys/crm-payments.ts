/*
 * Drives online payment from both ends in real pages: a visitor pays for a public form, then a
 * customer pays an invoice through a link and gets the money back. Setup mostly goes through
 * direct server calls, while the steps under test are clicked. One CRM server and one payment host
 * serve both tests, so a merchant or payment left by the first is still there in the second. The
 * second test therefore looks for a merchant before it saves one.
 */
import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import type { RecordOf } from '#common/core/records.ts'
import type { InvoiceBalance } from '#common/crm/payments/functions.ts'
import { openCrmServer } from '#tests/crmServer.ts'
import { findPort } from '#tests/findPort.ts'
import { ask, visit } from '#tests/journey.ts'
import { merchantKey, startPaymentHost } from '#tests/paymentHost.ts'
import { addSampleInvoices, importRows, sampleRow } from '#tests/sampleInvoices.ts'

let server: Awaited<ReturnType<typeof openCrmServer>>
let gateway: Awaited<ReturnType<typeof startPaymentHost>>
beforeAll(async () => {
  // The payment host comes first because its settings are passed to the CRM server at start. The
  // port is also picked beforehand, since ADDRESS has to contain it.
  gateway = await startPaymentHost()
  const PORT = String(await findPort())
  server = await openCrmServer({ ...gateway.settings, PORT, ADDRESS: `http://127.0.0.1:${PORT}` })
})
afterAll(async () => {
  // The CRM server is stopped and awaited first, so the payment host is still there while it shuts
  // down.
  await server.stop()
  gateway.stop()
})

/**
 * Takes a picture only when SHOTS is set in the environment; an ordinary run passes straight
 * through, so no step may rely on it for a pause.
 */
const shoot = async (page: Page, name: string) => {
  if (process.env.SHOTS) await page.screenshot({ path: `/tmp/pay-${name}.png` })
}

test('a visitor cancels at the gateway, tries again and pays, and a rule makes one task', async () => {
  const call = (name: string, input: object) => server.call(name, input)
  const ada = await visit('/CRM?section=market', { person: 'ada' }, server)
  // The button is accepted under either of two names, so the step does not depend on which one the
  // page shows.
  await ada.getByRole('button', { name: /^Connect Zarinpal|^Zarinpal merchant/ }).click()
  const merchant = ada.getByRole('dialog', { name: 'Zarinpal merchant' })
  await merchant.getByLabel('Merchant identifier').fill(merchantKey.merchantId)
  await merchant.getByLabel('Refund access token (optional)').fill(merchantKey.refundAccessToken)
  await merchant.getByLabel('Refund terminal identifier (optional)').fill(merchantKey.refundTerminalId)
  await merchant.getByLabel('I reviewed this merchant and policy').check()
  await shoot(ada, 'merchant')
  await merchant.getByRole('button', { name: 'Save merchant' }).click()
  // The dialog closing is the sign that the merchant was saved. The form made next asks for a
  // payment, so the journey does not go on before that.
  await merchant.waitFor({ state: 'detached' })

  const list = { name: 'Courses', space_id: 'studio', list_type: 'form' }
  const { id: target_list_id } = await ask(ada, 'ada', '/entities/List', list)
  const elements = [{ id: 'name', type: 'TEXT', label: 'نام', required: true }]
  const pages = [{ id: 'page', title: 'Page', elements }]
  // The price is set in toman here, and the staff page is later expected to show rials: 500,000
  // toman at ten rials each is 5,000,000.
  const settings = { payment: { amount: 500_000, currency: 'TOMAN' } }
  const schema_json = { title: 'کارگاه', language: 'fa', pages, settings }
  const form = await ask(ada, 'ada', '/entities/Form', { name: 'کارگاه', target_list_id, schema_json })
  // The visitor below opens the form without being any known person, so it has to be published as
  // public.
  await call('publishForm', { formId: form.id, makePublic: true })
  const { id: listId } = await ask(ada, 'ada', '/entities/List', { name: 'Welcome', space_id: 'studio' })
  // The rule has to exist before the visitor pays, as it waits for the payment event of this one
  // form. The cancelled attempt comes first, so the single task expected at the end also shows
  // that cancelling made none.
  await call('createAutomationRule', {
    name: 'Welcome',
    scope_type: 'FORM',
    scope_id: form.id,
    run_as_user_email: 'ada@example.com',
    trigger_json: { eventType: 'form.payment_received', filtersJson: {} },
    conditions_json: null,
    actions_json: [
      { type: 'create_task', params: { title: 'Send the address', listId, assigneeEmail: 'bea@example.com' } },
    ],
    is_active: true,
  })

  const visitor = await visit(`/FormPublicResponder?formId=${form.id}`, { width: 390, language: 'fa' }, server)
  await visitor.getByRole('textbox', { name: 'نام' }).fill('لیلا')
  // The amount must be announced before the form is sent, in Persian digits and separators because
  // the visitor reads Persian.
  await visitor.getByText('سپس ۵۰۰٬۰۰۰ تومان می‌پردازید.').waitFor()
  await shoot(visitor, 'form')
  await visitor.getByRole('button', { name: 'ارسال' }).click()
  await visitor.getByRole('button', { name: 'رفتن به درگاه پرداخت' }).waitFor()
  await shoot(visitor, 'open')
  await visitor.getByRole('button', { name: 'رفتن به درگاه پرداخت' }).click()
  // Cancel, and Pay further down, are buttons of the gateway's page. After either one the browser
  // is expected back on the form's page with the outcome as its heading.
  await visitor.getByRole('button', { name: 'Cancel' }).click()
  await visitor.getByRole('heading', { name: 'پرداخت انجام نشد' }).waitFor()
  await shoot(visitor, 'failed')
  await visitor.getByRole('button', { name: 'دوباره پرداخت کنید' }).click()
  // Playwright matches a plain name as a part of the text, ignoring case, so "Pay" needs exact to
  // leave out longer names that contain it.
  await visitor.getByRole('button', { name: 'Pay', exact: true }).click()
  await visitor.getByRole('heading', { name: 'سپاس، پرداخت شد' }).waitFor()
  await visitor.getByText('۵۰۰٬۰۰۰ تومان').waitFor()
  await shoot(visitor, 'paid')

  const [response] = await ask(ada, 'ada', '/entities/FormResponse/filter', { query: { form_id: form.id } })
  await ada.goto(`/FormResponseViewer?response_id=${response.id}`)
  await ada.getByRole('heading', { name: 'Payment' }).waitFor()
  await ada.getByText('5,000,000').waitFor()
  await shoot(ada, 'response')
  const tasks = () => ask(ada, 'ada', '/entities/Task/filter', { query: { title: 'Send the address' } })
  // The task may appear a little after the visitor sees the payment confirmed, so the count is
  // polled. Zero or two tasks would both keep it from passing.
  await expect.poll(async () => (await tasks()).length).toBe(1)
}, 120_000)

test('a customer pays an invoice and closes the page: whoever has asked is told, and a refund whose answer is lost happens once', async () => {
  const ada = await visit('about:blank', { person: 'ada' }, server)
  const by = (name: string, input: object) => server.call(name, input)
  const listOf = (connection_id: string): Promise<RecordOf<'CrmAccountingResource'>[]> =>
    ask(ada, 'ada', '/entities/CrmAccountingResource/filter', { query: { connection_id } })
  const merchants = await ask(ada, 'ada', '/entities/MerchantConnection/filter', { query: { is_replaced: false } })
  // The first test leaves a merchant on the shared server. Saving one only when none is current
  // lets this test also run by itself.
  if (!merchants.length) await by('saveMerchant', { ...merchantKey, enabled: true })
  const { connection } = await addSampleInvoices(by, 'linden', listOf)
  // The outstanding amount is a string of whole rials, and currency and unit are both IRR, so no
  // toman conversion is involved here.
  const facts = { accountExternalId: 'C-1', currency: 'IRR', amountUnit: 'IRR', outstanding: '182400000' }
  await importRows(by, connection, [sampleRow({ externalId: 'I-9', number: '1404-0224', ...facts })])

  const stage = { key: 'new', name: 'New', category: 'OPEN', probability: 50 }
  const { stages } = await by('configurePipeline', { name: 'Sales', stages: [stage] })
  const deal = { kind: 'DEAL', title: 'Spring order', customer_id: 'linden', stage_id: stages[0].id }
  const { id: record_id } = await by('saveRecord', deal)
  const resource_id = (await listOf(connection.id)).find(({ number }) => number === '1404-0224')!.id
  // The link is made in two calls: the review returns a hash, and saving has to hand back that
  // hash with the same record and invoice.
  const { reviewHash } = await by('reviewLink', { record_id, resource_id })
  await by('saveLink', { record_id, resource_id, reviewHash })

  await ada.goto('/CRM?section=revenue-work')
  await ada.getByRole('button', { name: 'Reserve payment' }).click()
  const dialog = ada.getByRole('dialog', { name: 'Reserve payment' })
  await dialog.getByRole('combobox', { name: 'Original invoice balance' }).click()
  // The invoice is chosen in the open dialog before the other reservation is made below. That
  // order leaves the dialog with a choice that is out of date by the time it is sent.
  await ada.getByRole('option', { name: /1404-0224 · Linden/ }).click()
  await shoot(ada, 'reserve')
  // Ben is faster.
  const [balance] = (await by('findInvoiceBalances', { text: '0224' })) as InvoiceBalance[]
  const { resourceId, resourceRevision } = balance!
  await by('reservePayment', { resourceId, resourceRevision })
  // This second reservation of the same invoice has to be refused, and the refusal has to lead to
  // the payment already open.
  await dialog.getByRole('button', { name: 'Reserve reviewed payment' }).click()
  await dialog.getByText('A payment for this invoice is open already.').waitFor()
  await dialog.getByRole('link', { name: 'Open that payment' }).click()
  const order = ada.getByRole('complementary', { name: '1404-0224' })
  await order.getByRole('button', { name: 'Create payment link' }).click()
  await order.getByText('Awaiting payment verification').waitFor()
  await shoot(ada, 'order')
  const link = await order.getByRole('link', { name: 'Open original payment link' }).getAttribute('href')

  const sara = await visit(link!, {}, server)
  await sara.getByRole('heading', { name: 'Invoice 1404-0224' }).waitFor()
  await shoot(sara, 'invoice')
  await sara.getByRole('button', { name: 'Go to payment' }).click()
  // Waiting for the Pay button makes sure the browser has arrived at the gateway, so that the
  // address read next is the gateway's and not the invoice page's.
  await sara.getByRole('button', { name: 'Pay', exact: true }).waitFor()
  await gateway.leave(sara.url()) // and never comes back
  // Nothing comes back through the customer's browser, so the payment becomes known by staff
  // asking for verification. The inbox, company, accounting and revenue pages must then all show
  // it.
  await order.getByRole('button', { name: 'Verify payment' }).click()
  await order.getByText('Verified payment').waitFor()
  const inbox = await visit('/Inbox', { person: 'ada' }, server)
  await inbox.getByText('Verified payment').first().waitFor()

  await inbox.goto('/CRM?section=companies&customer=linden')
  await inbox.getByText('Invoice paid online').first().waitFor()
  await inbox.goto(`/CRM?section=accounting&record=${resourceId}`)
  await inbox.getByRole('link', { name: 'Verified payment' }).waitFor()
  await inbox.goto('/CRM?section=revenue-work')
  await inbox.getByRole('link', { name: 'Verified payment' }).waitFor()

  // The refund's answer is lost in two places: the payment host is told to lose its next mutation,
  // and the browser loses the server's reply below.
  gateway.hooks.losesNext = 'mutation'
  await order.getByRole('button', { name: 'Request full refund' }).click()
  await shoot(ada, 'refund')
  // The request is really fetched, so the server does its work, and only then is the reply
  // dropped. Aborting at once would test a request that never arrived. It happens for one call, so
  // later checks get through.
  await ada.route('**/stepPayment', route => route.fetch().then(() => route.abort()), { times: 1 })
  await ada.getByRole('dialog').getByRole('button', { name: 'Refund payment' }).click()
  await ada.getByRole('button', { name: 'Check original request' }).first().waitFor()
  // The reload throws away what the page held in memory, so the unconfirmed refund and the way to
  // check it must come from the server. The locators still work, as they are looked up anew at
  // each use.
  await ada.reload()
  await order.getByText('Refund result unconfirmed').first().waitFor()
  await shoot(ada, 'unconfirmed')
  await ada.getByRole('button', { name: 'Check original request' }).first().click()
  await order.getByRole('button', { name: 'Reconcile original refund' }).click()
  await order.getByText('Refund requested').waitFor()
  // The refunds of all payments at the host are counted together, including any from the first
  // test. One in total means that checking and reconciling did not send a second.
  expect([...gateway.payments.values()].flatMap(({ refunds }) => refunds)).toHaveLength(1)
}, 120_000)
