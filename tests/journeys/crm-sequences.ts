import { afterAll, beforeAll, expect, test } from 'vitest'
import { openCrmServer } from '#tests/crmServer.ts'
import { ask, visit } from '#tests/journey.ts'
import { taskEdit } from '#tests/taskEdit.ts'

let server: Awaited<ReturnType<typeof openCrmServer>>
beforeAll(async () => void (server = await openCrmServer())) // once the application is built
afterAll(() => server.stop())

test('on a phone, in Persian, Ada enrols a lead, does its first task and converts it: no further task comes', async () => {
  const ada = await visit('about:blank', { person: 'ada', language: 'fa', width: 390 }, server)
  const call = async (name: string, input: object) => (await ask(ada, 'ada', `/functions/${name}`, input)).data
  await call('configurePipeline', {
    name: 'فروش',
    stages: [{ key: 'new', name: 'تازه', category: 'OPEN', probability: 10 }],
  })
  const { id: listId } = await ask(ada, 'ada', '/entities/List', { name: 'Calls', space_id: 'studio' })
  const task = (title: string) => ({ type: 'create_task', params: { listId, title } })
  await call('createAutomationRule', {
    name: 'سه تماس',
    scope_type: 'WORKSPACE',
    run_as_user_email: 'ada@example.com',
    trigger_json: { eventType: 'crm.lead.enrolled', filtersJson: {} },
    actions_json: [
      task('تماس نخست'),
      // oxlint-disable-next-line unicorn/no-thenable -- rules call it so
      { type: 'wait_for_task', params: { time: 3, unit: 'DAYS', then: [], otherwise: [] } },
      { type: 'wait_hours', params: { hours: 24 } },
      task('تماس دوم'),
    ],
    is_active: true,
  })
  const { id } = await call('saveRecord', { kind: 'LEAD', title: 'اسکلهٔ زمستانی', customer_id: 'linden' })

  await ada.goto(`/CRM?section=leads&record=${id}`)
  const sequences = ada.getByRole('region', { name: 'زنجیره‌ها' })
  await sequences.getByRole('button', { name: 'شروع پیگیری' }).click()
  const dialog = ada.getByRole('dialog')
  await dialog.getByRole('combobox', { name: 'زنجیره' }).click()
  await ada.getByRole('option', { name: 'سه تماس' }).click()
  await dialog.getByRole('checkbox').check()
  await dialog.getByRole('button', { name: 'شروع پیگیری' }).click()
  await sequences.getByRole('link', { name: 'تماس نخست' }).waitFor()
  const tasks = () => ask(ada, 'ada', '/entities/Task/filter', { query: { list_id: listId } })
  const [{ id: first }] = await tasks()
  await ask(ada, 'ada', `/tasks/${first}/edits`, taskEdit({ status: 'done' }))
  await sequences.getByText('صبر کردن').waitFor()

  await ada.getByRole('button', { name: 'تبدیل به فرصت فروش' }).click()
  await dialog.getByRole('button', { name: 'تبدیل به فرصت فروش' }).click()
  await dialog.waitFor({ state: 'detached' })
  await ada.goto(`/CRM?section=leads&record=${id}`)
  await sequences.getByText('سرنخ تبدیل شد.').waitFor()
  expect(await sequences.getByRole('button').count()).toBe(0)
  expect(await tasks()).toHaveLength(1)
})
