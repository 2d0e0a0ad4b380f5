import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { toDayKey } from '#common/core/days.ts'
import { ask, visit } from '#tests/journey.ts'
import { taskEdit } from '#tests/taskEdit.ts'
import { taskRow } from '#tests/taskList.ts'

const today = toDayKey(new Date())

async function makeList(page: Page) {
  const { id } = await ask(page, 'ada', '/entities/List', { name: 'Camping', space_id: 'studio' })
  return id as string
}

test('what somebody is given stands in their day, and leaves it when it is done, by keyboard too', async () => {
  const bea = await visit('/MyTasks', { person: 'bea' })
  await bea.getByText('Nothing waits for you.').waitFor()
  const list_id = await makeList(bea)
  const given = { list_id, assignee_emails: ['bea@example.com'] }
  await ask(bea, 'ada', '/tasks/tent/edits', taskEdit({ title: 'Tent', due_date: today, ...given }, 'create'))
  await ask(bea, 'ada', '/tasks/stove/edits', taskEdit({ title: 'Stove', ...given }, 'create'))
  await ask(bea, 'ada', '/tasks/secret/edits', taskEdit({ title: 'Secret', list_id }, 'create'))
  const group = (name: string) => bea.getByRole('region', { name, exact: true })
  await taskRow(bea, 'Tent').and(group('Today').locator('*')).getByText('Camping').waitFor()
  await taskRow(bea, 'Stove').and(group('Unscheduled').locator('*')).waitFor()
  expect(await taskRow(bea, 'Secret').count()).toBe(0)

  const ada = await visit(`/ListView?list_id=${list_id}`, { person: 'ada' })
  await taskRow(bea, 'Tent').getByRole('button', { name: 'Status: To Do' }).focus()
  await bea.keyboard.press('Enter')
  await bea.getByRole('menuitemradio', { name: 'Done' }).press('Enter')
  await group('Today').getByText('Nothing is left for today.').waitFor()
  await taskRow(ada, 'Tent').getByRole('button', { name: 'Status: Done' }).waitFor()
  await bea.getByRole('button', { name: 'Finished' }).click()
  await taskRow(bea, 'Tent').waitFor()

  await taskRow(bea, 'Stove').getByRole('button', { name: 'Comment' }).click()
  const comment = bea.getByRole('textbox', { name: 'Write a comment' })
  await comment.pressSequentially('We need gas, @Ada')
  await bea.getByRole('option', { name: /Ada/ }).click()
  await bea.keyboard.press('Enter')
  await taskRow(ada, 'Stove').getByText('We need gas').waitFor()
})

test('on a phone a finger goes through the tabs, and holds a task to see what can be done with it', async () => {
  const page = await visit('about:blank', { person: 'ada', width: 390 })
  const list_id = await makeList(page)
  const own = { list_id, assignee_emails: ['ada@example.com'] }
  await ask(page, 'ada', '/tasks/rope/edits', taskEdit({ title: 'Rope', due_date: today, ...own }, 'create'))
  await page.goto('/MyTasks')
  await page.waitForLoadState('networkidle') // a browser that is busy for long gives up a touch

  const client = await page.context().newCDPSession(page)
  await client.send('Emulation.setTouchEmulationEnabled', { enabled: true })
  async function touch(target: Locator, isLong = false) {
    await target.waitFor()
    const { x, y, width, height } = (await target.boundingBox())!
    const touchPoints = [{ x: x + width / 2, y: y + height / 2 }]
    await client.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints })
    if (isLong) await page.getByRole('menu').waitFor()
    await client.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  }
  await touch(page.getByRole('tab', { name: 'Personal' }))
  await page.getByText('Your personal list is empty.').waitFor()
  await touch(page.getByRole('tab', { name: 'Assigned' }))
  await touch(taskRow(page, 'Rope'), true)
  await touch(page.getByRole('menuitem', { name: 'Follow', exact: true }))
  await page.getByText('Following task').waitFor()
  await touch(taskRow(page, 'Rope').getByRole('link'))
  await page.getByRole('dialog', { name: 'Rope' }).waitFor()
})

test('a guest finds the task that was shown to them alone, and keeps a list of their own', async () => {
  const gil = await visit('/MyTasks?tab=shared', { person: 'gil' })
  await gil.getByText('Nothing is shared with you.').waitFor()
  const list_id = await makeList(gil)
  for (const title of ['Pole', 'Peg'])
    await ask(gil, 'ada', `/tasks/${title}/edits`, taskEdit({ title, list_id }, 'create'))
  const access = { kind: 'Task', id: 'Pole', who: { type: 'USER', id: 'gil@example.com' }, level: 'VIEW' }
  await ask(gil, 'ada', '/functions/shareWith', access)
  await taskRow(gil, 'Pole').waitFor()
  expect(await gil.locator('.row-table-row').count()).toBe(1)
  const guests = { type: 'ROLE', id: 'workspace-guest' }
  await ask(gil, 'ada', '/functions/shareWith', { kind: 'Task', id: 'Peg', who: guests, level: 'VIEW' })
  await taskRow(gil, 'Peg').waitFor()

  await gil.getByRole('tab', { name: 'Personal' }).click()
  await gil.getByRole('button', { name: 'Add Task' }).first().click()
  await gil.getByRole('dialog').getByLabel('Title').fill('Buy a map')
  await gil.keyboard.press('Control+Enter')
  await taskRow(gil, 'Buy a map').waitFor()
  expect(await ask(gil, 'ada', '/entities/Task/filter', { query: { title: 'Buy a map' } })).toEqual([])
})

test('nobody shows a task of their own to others by a slip of the hand', async () => {
  const bea = await visit('about:blank', { person: 'bea' })
  await makeList(bea)
  await ask(bea, 'bea', '/tasks/present/edits', taskEdit({ title: 'A present for Ada', personal_list: true }, 'create'))
  await bea.goto('/MyTasks?tab=personal')
  await bea.getByRole('button', { name: 'Studio', exact: true }).click()
  const list = bea.locator('.sidebar-row').filter({ hasText: 'Camping' }).first()
  const present = taskRow(bea, 'A present for Ada')
  const question = bea.getByRole('dialog', { name: 'Take A present for Ada out of your personal list?' })
  await present.dragTo(list)
  await question.getByRole('button', { name: 'Cancel' }).click()
  expect(await ask(bea, 'ada', '/entities/Task/filter', { query: { title: 'A present for Ada' } })).toEqual([])
  await present.dragTo(list)
  await question.getByRole('button', { name: 'Move' }).click()
  await present.waitFor({ state: 'detached' })
})

test('among tasks of many lists a subtask says whose it is, fields have columns, and own tasks can stay away', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  const list_id = await makeList(ada)
  const weight = { name: 'Weight', field_type: 'number', location_type: 'list', location_id: list_id }
  const { id: field } = await ask(ada, 'ada', '/entities/CustomField', weight)
  const given = { assignee_emails: ['ada@example.com'] }
  const make = (id: string, fields: object) => ask(ada, 'ada', `/tasks/${id}/edits`, taskEdit(fields, 'create'))
  await ask(ada, 'bea', '/tasks/trip/edits', taskEdit({ title: 'Trip', list_id }, 'create'))
  await make('draft', { title: 'Draft', parent_task_id: 'trip', custom_fields_values: { [field]: 12 }, ...given })
  await make('dentist', { title: 'Dentist', personal_list: true, ...given })
  await ada.goto('/MyTasks?tab=assigned')
  await taskRow(ada, 'Draft').getByText('Within: Trip').waitFor()
  await ada.getByRole('button', { name: 'View settings' }).click()
  await ada.getByRole('switch', { name: 'Weight' }).click()
  await taskRow(ada, 'Draft').getByText('12').waitFor()
  await taskRow(ada, 'Dentist').waitFor()
  await ada.getByRole('switch', { name: 'Personal tasks' }).click()
  await taskRow(ada, 'Dentist').waitFor({ state: 'detached' })
})
