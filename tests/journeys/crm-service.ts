import { expect, onTestFinished, test } from 'vitest'
import { openCrmServer } from '#tests/crmServer.ts'
import { ask, visit } from '#tests/journey.ts'

test('a queue promises an answer, and whoever has the ticket records the call with which they have kept that', async () => {
  const server = await openCrmServer()
  onTestFinished(() => server.stop())
  const ada = await visit('/CRM?section=configuration', { person: 'ada' }, server)
  const dialog = ada.getByRole('dialog')
  await ada.getByRole('button', { name: 'Add support queue' }).click()
  await dialog.getByRole('textbox', { name: 'Name' }).fill('Support')
  await dialog.getByRole('textbox', { name: 'First response target (minutes)' }).fill('60')
  await dialog.getByRole('combobox', { name: 'Service hours' }).click()
  await ada.getByRole('option', { name: 'Open 24 hours every day' }).click()
  await dialog.getByText('A ticket that comes now is due').waitFor()
  await dialog.getByRole('button', { name: 'Save' }).click()
  await dialog.waitFor({ state: 'detached' })

  const [queue] = await ask(ada, 'ada', '/entities/CrmQueue/filter', { query: {} })
  const ticket = { kind: 'TICKET', title: 'It leaks', customer_id: 'linden', queue_id: queue.id }
  const { id } = (await ask(ada, 'bea', '/functions/saveRecord', ticket)).data
  const page = `/CRM?section=tickets&record=${id}`
  await ada.goto(page)
  const promise = ada.getByRole('region', { name: 'First human response' })
  await promise.getByText('Time is running').waitFor()

  const bea = await visit(page, { person: 'bea' }, server)
  await bea.getByRole('button', { name: 'Record response' }).click()
  await bea.getByRole('textbox', { name: 'Evidence and reason' }).fill('Called her: the seal is on its way.')
  await bea.getByRole('button', { name: 'Save decision' }).click()
  await promise.getByText('Completed at').waitFor()
  await ada.getByText('Service history and evidence').click()
  const commitment = ada.getByRole('region', { name: 'Service commitment' })
  await commitment.getByText('Called her: the seal is on its way.').waitFor()
  expect(await promise.getByText('Service deadline breached').count()).toBe(0)

  // Where nothing is promised, an answer is kept too.
  const { id: queue_id } = (await ask(ada, 'ada', '/functions/configureQueue', { name: 'Ideas', timezone: 'UTC' })).data
  const idea = (await ask(ada, 'bea', '/functions/saveRecord', { ...ticket, title: 'A wish', queue_id })).data
  await bea.goto(`/CRM?section=tickets&record=${idea.id}`)
  await bea.getByRole('button', { name: 'Record response' }).click()
  await bea.getByRole('textbox', { name: 'Evidence and reason' }).fill('Thanked him.')
  await bea.getByRole('button', { name: 'Save decision' }).click()
  await bea.getByText('Service history and evidence').click()
  await bea.getByRole('region', { name: 'Service commitment' }).getByText('Thanked him.').waitFor()
})
