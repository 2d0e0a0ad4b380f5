/*
 * Creates tasks and meetings from a deal and follows them to the people they are meant for. Each
 * test begins with `openDeal`, which prepares pipeline, deal, sharing and a list by request and
 * then opens the deal in Ada's browser. `fillTask` and `choosePerson` fill in the forms but do not
 * send them, so that a test can still change something before. As the server is shared, the title
 * of the deal also names its pipeline and list, and keeps the tests apart.
 */
import { afterAll, beforeAll, expect, test } from 'vitest'
import { openCrmServer } from '#tests/crmServer.ts'
import { ask, visit } from '#tests/journey.ts'

let server: Awaited<ReturnType<typeof openCrmServer>>
beforeAll(async () => {
  server = await openCrmServer()
})
afterAll(() => server?.stop())

type Page = Awaited<ReturnType<typeof visit>>

/** Opens a new deal with Linden, which Bea may read too. */
async function openDeal(title: string) {
  // The blank page is enough to send requests from; the CRM is opened when all of it exists.
  const ada = await visit('about:blank', { person: 'ada' }, server)
  const call = async (name: string, input: object) => (await ask(ada, 'ada', `/functions/${name}`, input)).data
  const stage = { key: 'open', name: 'Open', category: 'OPEN', probability: 50 }
  const { stages } = await call('configurePipeline', { name: title, stages: [stage] })
  const deal = { kind: 'DEAL', title, customer_id: 'linden', stage_id: stages[0].id }
  const { id: record_id } = await call('saveRecord', deal)
  // Without this, Bea would get the task but could not follow its link to the deal.
  await call('shareRecord', { record_id, reader_emails: ['bea@example.com'], editor_emails: [] })
  await ask(ada, 'ada', '/entities/List', { name: `Tasks of ${title}`, space_id: 'studio' })
  await ada.goto(`/CRM?section=deals&record=${record_id}`)
  return ada
}

async function fillTask(ada: Page, title: string, list: string) {
  // Leaves the dialog open and returns it: one test adds an assignee before sending, and another
  // first takes hold of the request.
  await ada.getByRole('button', { name: 'Create follow-up task' }).click()
  const dialog = ada.getByRole('dialog', { name: 'Create follow-up task' })
  await dialog.getByRole('textbox', { name: 'Task title' }).fill(title)
  await dialog.getByRole('button', { name: 'Destination list' }).click()
  // The options are looked up on the page, not in the dialog, since a list that unfolds may be
  // placed outside of it.
  await ada.getByRole('option', { name: list }).first().click()
  return dialog
}

/**
 * A new task or meeting counts as connected when its link stands here.
 */
const connectedWork = (page: Page) => page.getByRole('region', { name: 'Connected work' })

async function choosePerson(form: ReturnType<Page['getByRole']>, field: string, name: string) {
  const page = form.page()
  await form.getByRole('combobox', { name: field }).click()
  await page.getByRole('option', { name }).first().click()
  // Closes the list of people, which would otherwise lie over the rest of the form.
  await page.keyboard.press('Escape')
}

test('from a deal somebody gives a colleague the next task, who finds the way back to the customer', async () => {
  const ada = await openDeal('Spring order')
  const dialog = await fillTask(ada, 'Call Linden back', 'Tasks of Spring order')
  await choosePerson(dialog, 'Assignees', 'Bea')
  await dialog.getByRole('button', { name: 'Create and connect task' }).click()
  await connectedWork(ada).getByRole('link', { name: 'Call Linden back' }).waitFor()

  const bea = await visit('/MyTasks', { person: 'bea' }, server)
  // Bea starts from her own tasks and not from the deal, so the way back is tested from where she
  // meets the work.
  await bea.getByText('Call Linden back').first().click()
  await bea.getByRole('link', { name: 'Customer records: Spring order' }).click()
  await bea.getByRole('heading', { name: 'Spring order' }).waitFor()
})

test('a meeting that is planned from a deal stands there, and in the calendars of all who are invited', async () => {
  const ada = await openDeal('Autumn order')
  await ada.getByText('Create Task and meeting').click()
  const work = ada.getByRole('group').filter({ hasText: 'Create Task and meeting' })
  await work.getByRole('tab', { name: 'Meeting' }).click()
  await work.getByRole('textbox', { name: 'Title' }).fill('Prices for Linden')
  await choosePerson(work, 'Invited attendees', 'Bea')
  await work.getByRole('button', { name: 'Start date' }).click()
  // `aria-current=date` marks today, so the test needs no date of its own.
  await ada.locator('.rd-calendar-day[aria-current=date]').click()
  // With the last minute of the day, the start still lies ahead at nearly whatever time the test
  // runs.
  await work.getByRole('combobox', { name: 'Start time' }).fill('23:59')
  await work.getByRole('button', { name: 'Create meeting and invitations' }).click()
  await connectedWork(ada).getByRole('link', { name: 'Prices for Linden' }).waitFor()

  const bea = await visit('/Calendar', { person: 'bea' }, server)
  await ada.goto('/Calendar')
  // Both calendars are checked: that of Ada, who planned the meeting, and that of Bea, who was
  // invited.
  for (const page of [ada, bea]) await page.getByText('Prices for Linden').first().waitFor()
})

test('a task whose answer was lost is found again after a reload, and is there once', async () => {
  const ada = await openDeal('Winter order')
  const dialog = await fillTask(ada, 'Send the offer', 'Tasks of Winter order')
  // The request reaches the server and is carried out by `fetch`, but `abort` then gives the page
  // a failure. So the task exists while the page cannot know it, as when a connection breaks at
  // the wrong moment.
  await ada.route('**/functions/createConnectedWork', async route => {
    await route.fetch()
    await route.abort()
  })
  await dialog.getByRole('button', { name: 'Create and connect task' }).click()
  await dialog.getByRole('button', { name: 'Check original request' }).waitFor()
  // Has to come before the later check, whose answer must get through to the page again.
  await ada.unroute('**/functions/createConnectedWork')
  // The reload empties the memory of the page, so what is left of the request has to come from
  // what the device has stored.
  await ada.reload()
  await ada.getByRole('button', { name: 'Confirm previous task creation' }).click()
  const question = ada.getByRole('dialog', { name: 'Confirm previous task creation' })
  await question.getByText(/: Winter order/).waitFor() // what it is about: the device keeps no titles
  await question.getByRole('button', { name: 'Check original request' }).click()
  await connectedWork(ada).getByRole('link', { name: 'Send the offer' }).waitFor()
  // The question closes by itself once the task was found.
  expect(await question.count()).toBe(0)
  // Asks for all tasks with this title: a check that created the task anew would give two.
  expect(await ask(ada, 'ada', '/entities/Task/filter', { query: { title: 'Send the offer' } })).toHaveLength(1)
})
