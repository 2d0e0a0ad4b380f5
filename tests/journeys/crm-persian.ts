/*
 * Checks that the CRM works for a reader of Persian, on a desktop and on a screen 390 wide. The
 * first test sets digits and calendar, adds a deal from the phone and reads the result on the
 * board. The second builds a ticket, a deal and a quotation through server calls, then lets
 * findFaults go over their pages. Both use one server, so the pipelines and records of the first
 * are still present in the second.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { openCrmServer } from '#tests/crmServer.ts'
import { findFaults, openLooking } from '#tests/everyPage.ts'
import { ask, visit } from '#tests/journey.ts'

let server: Awaited<ReturnType<typeof openCrmServer>>
beforeAll(async () => {
  server = await openCrmServer()
})
// The server is undefined if starting it failed, and the optional call keeps that first error from
// being followed by another.
afterAll(() => server?.stop())

test('somebody who reads Persian adds a deal from a phone, and finds it on the board in their own digits and days', async () => {
  const ada = await visit('/CRM?section=locale', { person: 'ada', language: 'fa' }, server)
  for (const [part, choice] of [
    ['رقم‌ها', 'رقم‌های فارسی'],
    ['تقویم نمایش', 'تقویم ایرانی'],
  ] as const) {
    await ada.getByRole('combobox', { name: part }).click()
    await ada.getByRole('option', { name: choice }).click()
  }
  await ada.getByRole('button', { name: 'ذخیرهٔ تنظیمات نمایش' }).click()
  // Saving is confirmed by asking the server, not the page, because the phone opened later loads
  // its settings from there.
  await expect.poll(async () => (await ask(ada, 'ada', '/functions/getCrmAccess', {})).data.conventions).toBeTruthy()

  // The stage names are Persian, so the keys are built from the position instead: stage-0 and
  // stage-1.
  const stages = ['استعلام', 'مذاکره'].map((name, at) => ({
    key: `stage-${at}`,
    name,
    category: 'OPEN',
    probability: 50,
  }))
  const { data: pipeline } = await ask(ada, 'ada', '/functions/configurePipeline', { name: 'فروش', stages })
  // This deal gives the column something to add up and a date to show: 1200 EUR, closing on
  // 2031-03-21.
  const known = {
    title: 'قایق شب',
    customer_id: 'linden',
    amount: '1200',
    currency: 'EUR',
    expected_close: '2031-03-21',
  }
  await ask(ada, 'ada', '/functions/saveRecord', { kind: 'DEAL', ...known, stage_id: pipeline.stages[0].id })

  const phone = await visit('/CRM?section=deals', { person: 'ada', language: 'fa', width: 390 }, server)
  await phone.getByRole('button', { name: 'افزودن فرصت فروش' }).click()
  const dialog = phone.getByRole('dialog')
  await dialog.getByLabel('عنوان').fill('سفارش بهار')
  await dialog.getByLabel('مشتری').click()
  await phone.getByRole('option', { name: 'Linden' }).click()
  // The amount is typed with Persian digits and the Persian decimal sign, and must be read as
  // 1250.5. The dialog is given no currency or stage, so both are left to its defaults.
  await dialog.getByLabel('مبلغ').fill('۱۲۵۰٫۵')
  await dialog.getByRole('button', { name: 'ذخیره', exact: true }).click()
  await dialog.waitFor({ state: 'detached' })
  await phone.getByRole('link', { name: 'سفارش بهار' }).waitFor()

  await ada.goto('/CRM?section=deals')
  const column = ada.getByRole('region', { name: 'استعلام' })
  // The column total proves that the typed amount was understood: 1200 + 1250.5 = 2450.50. It also
  // shows that the new deal landed in the first stage and in EUR.
  await column.getByText('۲٬۴۵۰٫۵۰ EUR').waitFor()
  await column.getByText('سفارش بهار').waitFor()
  // 2031-03-21 falls on 1 Farvardin 1410 in the Iranian calendar, so the stored date stays
  // Gregorian and only its display changes.
  await column.getByText('۱ فروردین ۱۴۱۰').waitFor()
})

test('a ticket, a deal and a quotation with all that belongs to them stand still on a phone, and shut nobody out', async () => {
  const phone = await openLooking({ person: 'ada', language: 'fa', width: 390 }, server)
  const call = async (name: string, input: object) => (await ask(phone, 'ada', `/functions/${name}`, input)).data
  const stage = { key: 'offer', name: 'پیشنهاد', category: 'OPEN', probability: 50 }
  const { stages } = await call('configurePipeline', { name: 'پاییز', stages: [stage] })
  const service_goals = {
    serviceCalendar: { mode: 'WORKSPACE' },
    responseGoalMinutes: 60,
    resolutionGoalMinutes: 600,
    escalationSteps: [],
  }
  const { id: queue_id } = await call('configureQueue', { name: 'پشتیبانی', timezone: 'Asia/Tehran', service_goals })
  const ticket = { kind: 'TICKET', title: 'در باز نمی‌شود', customer_id: 'linden', queue_id, description: 'Gate 4' }
  const { id: ticketId } = await call('saveRecord', ticket)
  // Splitting gives the ticket a second one that belongs to it, so its page has more to lay out
  // than a bare record.
  await call('splitTicket', { record_id: ticketId, title: 'فاکتور', description: '' })
  const deal = { kind: 'DEAL', title: 'سفارش پاییز', customer_id: 'linden', stage_id: stages[0].id }
  const { id: dealId } = await call('saveRecord', deal)
  // Quantity and price are strings, while the rates are whole basis points: 500 is 5 percent
  // discount and 900 is 9 percent tax.
  const line = { name: 'قایق', unit: 'عدد', quantity: '2', unitPrice: '1200.50', discountBps: 500, taxBps: 900 }
  const document = { currency: 'EUR', terms: 'سی روز', validUntil: '2031-03-21', lines: [line] }
  const offer = { title: 'قایق‌ها', customer_id: 'linden', deal_id: dealId, document }
  const { record_id: quoteId } = await call('saveQuoteVersion', offer)
  const time = { start_date: '2031-03-21', start_time: '10:00', timezone: 'UTC', duration_minutes: 30 }
  // Each of the three records gets a meeting and a note, so that the pages looked at below are
  // filled and not empty.
  for (const record_id of [ticketId, dealId, quoteId]) {
    await call('createConnectedWork', { record_id, kind: 'Meeting', title: 'جلسه', time, approved: true })
    await call('addRecordNote', { record_id, body: 'They want it in March.' })
  }

  // Faults are gathered over all three pages before anything is asserted, each with its page in
  // front, so one failing run names them all.
  const faults: string[] = []
  for (const page of [`tickets&record=${ticketId}`, `deals&record=${dealId}`, `quotes&record=${quoteId}`])
    for (const fault of await findFaults(phone, `/CRM?section=${page}`)) faults.push(`${page} ${fault}`)
  // Closing comes before the assertion, which would otherwise skip it when it fails.
  await phone.close()
  expect(faults).toEqual([])
})
