import { afterAll, beforeAll, expect, test } from 'vitest'
import { openCrmServer } from '#tests/crmServer.ts'
import { ask, visit } from '#tests/journey.ts'
import { taskEdit } from '#tests/taskEdit.ts'

let server: Awaited<ReturnType<typeof openCrmServer>>
beforeAll(async () => void (server = await openCrmServer())) // once the application is built
afterAll(() => server.stop())

test('Ada writes what follows from a deal that is won, publishes a change, and the deal shows each step', async () => {
  const ada = await visit('about:blank', { person: 'ada' }, server)
  const stages = [
    { key: 'new', name: 'New', category: 'OPEN', probability: 10 },
    { key: 'won', name: 'Won', category: 'WON', probability: 100 },
  ]
  const { data: pipeline } = await ask(ada, 'ada', '/functions/configurePipeline', { name: 'Sales', stages })
  const [open, won] = pipeline.stages
  await ask(ada, 'ada', '/entities/List', { name: 'Welcome', space_id: 'studio' })
  await ada.goto('/CRM?section=automations')
  await ada.getByRole('button', { name: 'New workflow' }).first().click()
  const editor = ada.getByRole('dialog', { name: 'New workflow' })
  await editor.getByRole('button', { name: 'Stage' }).click()
  await ada.getByRole('option', { name: 'Won' }).click()
  await editor.getByRole('textbox', { name: 'Title' }).fill('Say welcome')
  await editor.getByRole('button', { name: 'Choose a list' }).click()
  await ada.getByPlaceholder('Find a list').fill('Welcome')
  await ada.getByRole('dialog', { name: 'Choose a list' }).getByText('Welcome').first().click()
  await ada.getByRole('button', { name: 'Select', exact: true }).click()
  await editor.getByRole('button', { name: 'Add action', exact: true }).first().click()
  await ada.keyboard.type('until the task')
  await ada.keyboard.press('Enter')
  await editor.getByRole('button', { name: 'Otherwise · Add action' }).click()
  await ada.getByPlaceholder('Search options').fill('Notify people')
  await ada.getByRole('option', { name: 'Notify people' }).click()
  await editor.getByLabel('Choose people').click()
  await ada.getByRole('option', { name: /Ada/ }).click()
  await ada.keyboard.press('Escape')
  await editor.getByRole('button', { name: 'Save workflow' }).click()
  await editor.waitFor({ state: 'detached' })

  const deal = { kind: 'DEAL', title: 'Roof', customer_id: 'linden', stage_id: open.id }
  const { data: record } = await ask(ada, 'ada', '/functions/saveRecord', deal)
  await ada.goto(`/CRM?section=deals&record=${record.id}`)
  await ask(ada, 'ada', '/functions/saveRecord', { record_id: record.id, stage_id: won.id })
  const followUps = ada.getByRole('region', { name: 'Automated follow-ups' })
  await followUps.hover()
  await followUps.getByText('Waiting').first().waitFor()
  const [task] = await ask(ada, 'ada', '/entities/Task/filter', { query: { title: 'Say welcome' } })
  await followUps.getByRole('link', { name: 'Say welcome' }).waitFor()
  await ask(ada, 'ada', `/tasks/${task.id}/edits`, taskEdit({ status: 'done' }))
  await followUps.getByText('The task was done in time.').waitFor()

  await ada.goto('/CRM?section=automations')
  await ada.getByRole('button', { name: /Say welcome/ }).click()
  const changed = ada.getByRole('dialog', { name: 'Edit workflow' })
  await changed.getByRole('textbox', { name: 'Title' }).fill('Call them')
  await changed.getByRole('button', { name: 'Save draft' }).click()
  await ada.getByText('Has a draft that nobody has published').waitFor()
  await ada.getByRole('button', { name: /Say welcome/ }).click()
  expect(await changed.getByRole('textbox', { name: 'Title' }).inputValue()).toBe('Call them')
  await changed.getByRole('button', { name: 'Publish' }).click()
  await ada.getByRole('button', { name: /Call them/ }).waitFor()
})
