import { afterAll, beforeAll, expect, test } from 'vitest'
import { openCrmServer } from '#tests/crmServer.ts'
import { ask, visit } from '#tests/journey.ts'
import { taskEdit } from '#tests/taskEdit.ts'

let server: Awaited<ReturnType<typeof openCrmServer>>
beforeAll(async () => {
  server = await openCrmServer()
})
afterAll(() => server?.stop())

test('a second question gets a ticket of its own, and two about the same become one until somebody takes that back', async () => {
  const ada = await visit('about:blank', { person: 'ada' }, server)
  const call = async (name: string, input: object) => (await ask(ada, 'ada', `/functions/${name}`, input)).data
  const { id: queue_id } = await call('configureQueue', { name: 'Support', timezone: 'UTC' })
  const ticket = { kind: 'TICKET', customer_id: 'linden', queue_id }
  const description = 'The gate does not open, and the invoice is wrong too.'
  const { id } = await call('saveRecord', { ...ticket, title: 'Gate 4 stays shut', description })
  await call('saveRecord', { ...ticket, title: 'Gate 4 is broken' })

  await ada.goto(`/CRM?section=tickets&record=${id}`)
  const panel = ada.getByRole('region', { name: 'Ticket split and merge' })
  await panel.getByRole('button', { name: 'Split' }).click()
  const split = ada.getByRole('dialog', { name: 'Split off a ticket' })
  await split.getByText(description).waitFor()
  await split.getByRole('textbox', { name: 'Title' }).fill('Wrong invoice')
  await split.getByRole('button', { name: 'Split' }).click()
  await panel.getByRole('link', { name: 'Wrong invoice' }).waitFor()

  await panel.getByRole('button', { name: 'Merge' }).click()
  const merge = ada.getByRole('dialog', { name: 'Merge into another ticket' })
  await merge.getByRole('combobox', { name: 'Ticket that goes on' }).click()
  await ada.getByPlaceholder('Search records').fill('broken')
  await ada.getByRole('option', { name: 'Gate 4 is broken' }).click()
  await merge.getByRole('region', { name: 'Ticket that goes on' }).waitFor()
  await merge.getByRole('button', { name: 'Merge and close this one' }).click()
  await merge.waitFor({ state: 'detached' })

  // The ticket says at once where it goes on. There the way back is too.
  await ada.getByRole('link', { name: 'Gate 4 is broken' }).click()
  await ada.getByRole('heading', { name: 'Gate 4 is broken' }).waitFor()
  await ada.mouse.move(700, 600)
  await ada.mouse.wheel(0, 800)
  await panel.getByRole('button', { name: 'Undo' }).click()
  const undo = ada.getByRole('dialog', { name: 'Undo the merge' })
  const apply = undo.getByRole('button', { name: 'Apply reviewed undo' })
  expect(await apply.isDisabled()).toBe(true)
  await undo.getByRole('checkbox').check()
  await apply.click()
  await undo.waitFor({ state: 'detached' }) // what lies behind it is hidden until then
  await panel.getByRole('link', { name: 'Gate 4 stays shut' }).waitFor({ state: 'detached' })
  const answer = await ask(ada, 'ada', '/entities/CrmRecord/filter', { query: { id } })
  expect(answer).toMatchObject([{ status: 'OPEN', merged_into: null }])
})

test('the time that somebody works on a task shows on the ticket to which it belongs', async () => {
  const bea = await visit('about:blank', { person: 'bea' }, server)
  const call = async (person: string, name: string, input: object) =>
    (await ask(bea, person, `/functions/${name}`, input)).data
  const { id: queue_id } = await call('ada', 'configureQueue', { name: 'Repairs', timezone: 'UTC' })
  const ticket = { kind: 'TICKET', title: 'Wet cellar', customer_id: 'linden', queue_id }
  const { id: record_id } = await call('bea', 'saveRecord', ticket)
  const { id: list_id } = await ask(bea, 'ada', '/entities/List', { name: 'Repairs', space_id: 'studio' })
  await ask(bea, 'ada', '/tasks/pump/edits', taskEdit({ title: 'Bring a pump', list_id }, 'create'))
  await call('bea', 'linkResource', { record_id, source_entity: 'Task', source_id: 'pump', linked: true })

  await bea.goto(`/CRM?section=tickets&record=${record_id}`)
  const effort = bea.getByRole('region', { name: 'Service effort and capacity' })
  await effort.hover()
  const work = (hours: number, is_billable: boolean) => {
    const end_at = new Date().toISOString()
    const start_at = new Date(Date.parse(end_at) - hours * 3_600_000).toISOString()
    return call('bea', 'addTimeEntry', { task_id: 'pump', start_at, end_at, is_billable, note: '' })
  }
  await work(1.5, true)
  await work(1, false)
  await effort.getByText('2.5 hours').waitFor()
  await effort.getByText('1.5 hours').waitFor()
  await effort.getByRole('button', { name: 'Details' }).click()
  await effort.getByText('Bring a pump').first().waitFor()
  await effort.getByText('Non-billable').waitFor()
  await effort.getByText('Bea', { exact: true }).waitFor()
})
