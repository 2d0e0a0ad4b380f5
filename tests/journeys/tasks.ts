import type { Page } from 'playwright-core'
import { expect, onTestFinished, test } from 'vitest'
import { type Server, startServer } from '#tests/app.ts'
import { ask, makeFolder, visit } from '#tests/journey.ts'
import { taskEdit } from '#tests/taskEdit.ts'
import { addTask, renameTask, taskRow } from '#tests/taskList.ts'

/** Opens a new list for each of these people. */
async function openList(people: string[], server?: Server) {
  const [person = ''] = people
  const first = await visit('about:blank', { person }, server)
  const { id } = await ask(first, person, '/entities/List', { name: 'Camping', space_id: 'studio' })
  const others = people.slice(1).map(person => visit(`/ListView?list_id=${id}`, { person }, server))
  await first.goto(`/ListView?list_id=${id}`)
  return { list_id: id as string, pages: [first, ...(await Promise.all(others))] as [Page, ...Page[]] }
}

const notice = (page: Page) => page.getByText('Your changes are kept on this device')

test('what one person does in a list shows at the other at once, and both agree after a reload', async () => {
  const {
    pages: [ada, bea],
  } = await openList(['ada', 'bea'])
  await addTask(ada, 'Tent')
  await taskRow(bea!, 'Tent').getByRole('button', { name: 'Status: To Do' }).click()
  await bea!.getByRole('menuitemradio', { name: 'Done' }).click()
  await taskRow(ada, 'Tent').getByRole('button', { name: 'Status: Done' }).waitFor()
  await renameTask(ada, 'Tent', 'Big tent')
  for (const page of [ada, bea!]) {
    await taskRow(page, 'Big tent').getByRole('button', { name: 'Status: Done' }).waitFor()
    await page.getByRole('region', { name: 'Done' }).getByText('Big tent').waitFor()
    await page.reload()
    await taskRow(page, 'Big tent').getByRole('button', { name: 'Status: Done' }).waitFor()
  }
})

test('a task that is renamed without connection is sent once, even if the page was closed meanwhile', async () => {
  const {
    list_id,
    pages: [ada, bea],
  } = await openList(['ada', 'bea'])
  await addTask(ada, 'Tent')
  await taskRow(bea!, 'Tent').waitFor()
  await ada.context().setOffline(true)
  await renameTask(ada, 'Tent', 'Big tent')
  await notice(ada).waitFor()
  await taskRow(ada, 'Big tent').waitFor()
  await ada.goto('about:blank')
  await ada.context().setOffline(false)
  await ada.goto(`/ListView?list_id=${list_id}`)
  for (const page of [ada, bea!]) await taskRow(page, 'Big tent').waitFor()
  await notice(ada).waitFor({ state: 'detached' })
  const [task] = await ask(ada, 'ada', '/entities/Task/filter', { query: { list_id } })
  const query = { task_id: task.id, field: 'title' }
  expect(await ask(ada, 'ada', '/entities/ActivityLog/filter', { query })).toHaveLength(1)
})

test('a server that is killed in the middle of edits keeps all that it has confirmed, and stores nothing twice', async () => {
  const DATA_DIR = makeFolder()
  const first = await startServer({ DATA_DIR })
  const {
    list_id,
    pages: [page],
  } = await openList(['ada'], first)
  const edit = async (mutation_id: string, patch: object, operation?: 'create') => {
    const answer = await ask(page, 'ada', '/tasks/tent/edits', { ...taskEdit(patch, operation), mutation_id })
    if (typeof answer === 'number') throw new Error(`The server answered ${answer}`)
  }
  await edit('new', { title: 'Tent', list_id }, 'create')
  await taskRow(page, 'Tent').waitFor()

  const fields = Array.from({ length: 100 }, (_, index) => `field-${index}`)
  const fill = (field: string) => edit(field, { custom_fields_values: { [field]: 1 } })
  const confirmed: string[] = []
  const sent = fields.map(async field => {
    await fill(field)
    if (confirmed.push(field) === 30) await first.stop('SIGKILL')
  })
  await Promise.allSettled(sent)
  expect(confirmed.length).toBeLessThan(fields.length)
  await renameTask(page, 'Tent', 'Big tent')
  await notice(page).waitFor()

  const second = await startServer({ DATA_DIR, PORT: new URL(first.address).port })
  onTestFinished(() => second.stop())
  const find = (kind: string, query: object) => ask(page, 'ada', `/entities/${kind}/filter`, { query, limit: 1000 })
  const [kept] = await find('Task', { id: 'tent' })
  expect(Object.keys(kept.custom_fields_values)).toEqual(expect.arrayContaining(confirmed))

  // The browser sends again whatever it has no answer to, and with several tabs also what it has.
  await Promise.all(fields.map(fill))
  await notice(page).waitFor({ state: 'detached' })
  const [task] = await find('Task', { id: 'tent' })
  expect(task.title).toBe('Big tent')
  expect(Object.keys(task.custom_fields_values).toSorted()).toEqual(fields.toSorted())
  expect(await find('ActivityLog', { task_id: 'tent', field: 'custom_fields_values' })).toHaveLength(fields.length)
  expect(await find('ActivityLog', { task_id: 'tent', field: 'title' })).toHaveLength(1)
})
