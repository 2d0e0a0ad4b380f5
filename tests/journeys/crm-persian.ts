import { expect, onTestFinished, test } from 'vitest'
import { openCrmServer } from '#tests/crmServer.ts'
import { ask, visit } from '#tests/journey.ts'

test('somebody who reads Persian adds a deal from a phone, and finds it on the board in their own digits and days', async () => {
  const server = await openCrmServer()
  onTestFinished(() => server.stop())
  const ada = await visit('/CRM?section=locale', { person: 'ada', language: 'fa' }, server)
  for (const [part, choice] of [
    ['رقم‌ها', 'رقم‌های فارسی'],
    ['تقویم نمایش', 'تقویم ایرانی'],
  ] as const) {
    await ada.getByRole('combobox', { name: part }).click()
    await ada.getByRole('option', { name: choice }).click()
  }
  await ada.getByRole('button', { name: 'ذخیرهٔ تنظیمات نمایش' }).click()
  await expect.poll(async () => (await ask(ada, 'ada', '/functions/getCrmAccess', {})).data.conventions).toBeTruthy()

  const stages = ['استعلام', 'مذاکره'].map((name, at) => ({
    key: `stage-${at}`,
    name,
    category: 'OPEN',
    probability: 50,
  }))
  const { data: pipeline } = await ask(ada, 'ada', '/functions/configurePipeline', { name: 'فروش', stages })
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
  await dialog.getByLabel('مبلغ').fill('۱۲۵۰٫۵')
  await dialog.getByRole('button', { name: 'ذخیره', exact: true }).click()
  await dialog.waitFor({ state: 'detached' })
  await phone.getByRole('link', { name: 'سفارش بهار' }).waitFor()

  await ada.goto('/CRM?section=deals')
  const column = ada.getByRole('region', { name: 'استعلام' })
  await column.getByText('۲٬۴۵۰٫۵۰ EUR').waitFor()
  await column.getByText('سفارش بهار').waitFor()
  await column.getByText('۱ فروردین ۱۴۱۰').waitFor()
})
