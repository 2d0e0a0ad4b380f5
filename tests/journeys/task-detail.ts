import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { ask, visit } from '#tests/journey.ts'
import { taskEdit } from '#tests/taskEdit.ts'
import { addTask } from '#tests/taskList.ts'

/** Makes a task, and opens it for each of these people over its list. */
async function openTask(people: string[], fields: object = {}, view?: Parameters<typeof visit>[1]) {
  const first = await visit('about:blank', { person: people[0], language: 'en', ...view })
  const { id: list_id } = await ask(first, 'ada', '/entities/List', { name: 'Camping', space_id: 'studio' })
  const id = `tent-${list_id}`
  await ask(first, 'ada', `/tasks/${id}/edits`, taskEdit({ title: 'Tent', list_id, ...fields }, 'create'))
  const others = people.slice(1).map(person => visit('about:blank', { person, language: 'en' }))
  const pages = [first, ...(await Promise.all(others))]
  for (const page of pages) {
    await page.goto(`/ListView?list_id=${list_id}`)
    await page.locator('.row-table-row').first().getByRole('link').click()
    await detail(page).waitFor()
  }
  return { id, list_id, pages: pages as [Page, Page, Page] }
}

const detail = (page: Page) => page.getByRole('dialog', { name: 'Tent' })

test('status and due date that one person sets show at once in another tab and at another person', async () => {
  const {
    pages: [ada, tab, bea],
  } = await openTask(['ada', 'ada', 'bea'])
  await detail(ada).getByRole('button', { name: 'Status' }).click()
  await ada.getByRole('menuitemradio', { name: 'In Progress' }).click()
  await detail(ada).getByRole('button', { name: 'Due date' }).click()
  await ada.getByRole('gridcell', { name: ' 15 ' }).click()
  for (const page of [ada, tab, bea]) {
    await detail(page).getByText('In Progress', { exact: true }).waitFor()
    await detail(page)
      .getByRole('button', { name: /Due date.*(15|day|Tomorrow)/ })
      .waitFor()
  }
  await ada.reload()
  await detail(ada).getByText('In Progress', { exact: true }).waitFor()
  await ada.keyboard.press('Escape')
  await detail(ada).waitFor({ state: 'detached' })
})

test('what somebody types stays while others change the same task, and leaving the page in any way saves it', async () => {
  const {
    pages: [ada, bea],
  } = await openTask(['ada', 'bea'])
  const description = (page: Page) => detail(page).getByRole('textbox', { name: 'Description' })
  const shown = (page: Page) => detail(page).getByRole('region', { name: 'Description' })
  await detail(ada).getByRole('button', { name: 'Add a description…' }).click()
  await description(ada).pressSequentially('Four poles')
  await detail(bea).getByRole('textbox', { name: 'Title' }).fill('Tent for two')
  await bea.keyboard.press('Enter')
  await ada.getByRole('dialog', { name: 'Tent for two' }).waitFor()
  await description(ada).pressSequentially(' and pegs')
  await ada.reload()
  for (const page of [ada, bea]) await shown(page).getByText('Four poles and pegs').waitFor()
  await ada.getByRole('button', { name: 'Edit description' }).click()
  await description(ada).fill('Six poles')
  await detail(ada).getByRole('button', { name: 'Bulleted list' }).click()
  await ada.keyboard.press('Enter')
  await ada.keyboard.type('pegs')
  await ada.goBack()
  for (const item of ['Six poles', 'pegs']) await shown(bea).getByRole('listitem').filter({ hasText: item }).waitFor()
})

test('what one person writes in two tabs stands together, and who does not want to empty it after all sees it again', async () => {
  const {
    pages: [desk, phone],
  } = await openTask(['ada', 'ada'], { description: 'Poles\n\nPegs' })
  const field = (page: Page) => detail(page).getByRole('textbox', { name: 'Description' })
  const shown = (page: Page) => detail(page).getByRole('region', { name: 'Description' })
  for (const page of [desk, phone]) await detail(page).getByRole('button', { name: 'Edit description' }).click()
  await field(desk).fill('Six poles\n\nPegs')
  await field(phone).fill('Poles\n\nTwelve pegs')
  for (const page of [desk, phone]) await detail(page).getByRole('button', { name: 'Save' }).click()
  for (const page of [desk, phone])
    for (const text of ['Six poles', 'Twelve pegs']) await shown(page).getByText(text).waitFor()

  await detail(desk).getByRole('button', { name: 'Edit description' }).click()
  await field(desk).fill('')
  await detail(desk).getByRole('button', { name: 'Save' }).click()
  await desk.getByRole('dialog', { name: 'Description' }).getByRole('button', { name: 'Cancel' }).click()
  await shown(desk).getByText('Six poles').waitFor()
})

test('what somebody changes while the page of another person still starts shows there too', async () => {
  const {
    pages: [ada, bea],
  } = await openTask(['ada', 'bea'])
  let connect = () => {}
  const isChanged = new Promise<void>(resolve => (connect = resolve))
  await bea.route(/connectRealtime/, async route => {
    await isChanged
    await route.continue()
  })
  await bea.reload()
  await detail(bea).waitFor()
  await bea.waitForTimeout(2000) // longer than clocks and first reads may differ
  await detail(ada).getByRole('textbox', { name: 'Title' }).fill('Tent for two')
  await ada.keyboard.press('Enter')
  await ada.getByRole('dialog', { name: 'Tent for two' }).waitFor()
  connect()
  await bea.getByRole('dialog', { name: 'Tent for two' }).waitFor()
})

test('a task opens where the person wants it, beside the page too', async () => {
  const {
    pages: [ada],
  } = await openTask(['ada'])
  await ada.getByRole('button', { name: 'More actions' }).first().click()
  await ada.getByRole('menuitemradio', { name: 'Side panel' }).click()
  const handle = ada.getByRole('button', { name: 'Move the panel' })
  const placeOf = async () => (await detail(ada).boundingBox())!.x
  expect(await placeOf()).toBeGreaterThan(700)
  await handle.hover()
  await ada.mouse.down()
  await ada.mouse.move(300, 20, { steps: 5 })
  await ada.mouse.up()
  await expect.poll(placeOf).toBe(0)
  // The page beside it can be used, and the task stays.
  await addTask(ada, 'Stove')
  await ada.reload()
  await expect.poll(placeOf).toBe(0)
  await handle.press('ArrowRight')
  await expect.poll(placeOf).toBeGreaterThan(700)
})

test('without connection a task opens with what its list knows, and a change waits for the connection', async () => {
  const {
    id,
    pages: [ada],
  } = await openTask(['ada'])
  await ada.context().setOffline(true)
  await detail(ada).getByRole('button', { name: 'Priority' }).click()
  await ada.getByRole('menuitemradio', { name: 'High' }).click()
  await detail(ada).getByText('High').waitFor()
  await detail(ada).getByText('Your changes are kept on this device').waitFor()
  await ada.context().setOffline(false)
  await detail(ada).getByText('Your changes are kept on this device').waitFor({ state: 'detached' })
  expect(await ask(ada, 'ada', '/entities/Task/filter', { query: { id } })).toMatchObject([{ priority: 'high' }])
})

test('somebody who is named on a task alone reads it, and changes nothing', async () => {
  const { id } = await openTask(['ada'], { allowed_user_emails: ['gil@example.com'], description: 'Four poles' })
  const gil = await visit(`/TaskPermalink?task_id=${id}`, { person: 'gil' })
  await detail(gil).getByText('Four poles').waitFor()
  await detail(gil).getByText('To Do').waitFor()
  await expect.poll(() => detail(gil).getByRole('button', { name: 'Status' }).count()).toBe(0)
  expect(await detail(gil).getByRole('textbox', { name: 'Title' }).isEditable()).toBe(false)
})

test('somebody who empties a field with Enter is asked first, and the same key does not answer', async () => {
  const {
    id,
    pages: [ada],
  } = await openTask(['ada'], { time_estimate_minutes: 65 })
  for (const name of ['Hours', 'Minutes']) await detail(ada).getByLabel(`Estimated effort ${name}`).fill('')
  await ada.keyboard.press('Enter')
  await ada.getByRole('dialog', { name: 'Time estimate' }).getByRole('button', { name: 'Remove' }).click()
  const read = async () => (await ask(ada, 'ada', '/entities/Task/filter', { query: { id } }))[0].time_estimate_minutes
  await expect.poll(read).toBeNull()
})

test('a guest is let into a task with their name on it, by keyboard too, after a question', async () => {
  const {
    id,
    pages: [ada],
  } = await openTask(['ada'])
  const people = detail(ada).getByRole('combobox', { name: 'Assignees' })
  const question = ada.getByRole('dialog', { name: 'Add person to' })
  await people.focus()
  for (const answer of ['Escape', 'Enter']) {
    await ada.keyboard.press('Enter')
    await ada.getByRole('option', { name: 'Gil' }).waitFor()
    await ada.keyboard.type('gil')
    await ada.keyboard.press('Enter')
    await question.waitFor()
    await ada.keyboard.press(answer)
    await question.waitFor({ state: 'detached' })
    await expect.poll(() => people.evaluate(button => button === document.activeElement)).toBe(true)
  }
  await detail(ada).getByText('Gil', { exact: true }).waitFor()
  await detail(await visit(`/TaskPermalink?task_id=${id}`, { person: 'gil' })).waitFor()
})

test('an open task follows what its list lets somebody do', async () => {
  const {
    list_id,
    pages: [ada, bea],
  } = await openTask(['ada', 'bea'], { assignee_emails: ['bea@example.com'] })
  const mayEdit = () => detail(bea).getByRole('textbox', { name: 'Title' }).isEditable()
  for (const is_private of [false, true, false]) {
    const headers = { authorization: 'Bearer ada', 'x-workspace-id': 'workspace' }
    await ada.request.patch(`/api/entities/List/${list_id}`, { headers, data: { is_private } })
    await expect.poll(mayEdit).toBe(!is_private)
  }
})

test('in Persian a task reads from right to left, and its due date is picked in the Persian calendar', async () => {
  const {
    pages: [bea],
  } = await openTask(['bea'], { due_date: '2020-12-24' }, { language: 'fa' })
  await detail(bea).getByRole('button', { name: 'سررسید' }).click()
  await bea.locator('output', { hasText: 'دی ۱۳۹۹' }).waitFor()
  await bea.getByRole('gridcell', { name: / ۵ دی/ }).click()
  await detail(bea).getByRole('button', { name: 'سررسید ۵ دی ۱۳۹۹' }).waitFor()
  await bea.getByRole('tab', { name: 'میلادی' }).click()
  expect(await bea.getByRole('gridcell', { selected: true }).textContent()).toBe('۲۵') // the same day
  await bea.keyboard.press('Escape')
  const status = await detail(bea).getByText('وضعیت', { exact: true }).boundingBox()
  const value = await detail(bea).getByRole('button', { name: 'وضعیت' }).boundingBox()
  expect(status!.x).toBeGreaterThan(value!.x)
})

test('what somebody types into the first checklist, or into a task that a colleague deletes, is not lost', async () => {
  const {
    id,
    pages: [ada, bea],
  } = await openTask(['ada', 'bea'])
  await detail(bea).getByRole('tab', { name: 'Action items' }).click()
  await detail(bea).getByRole('textbox', { name: 'New item' }).click()
  for (const item of ['Rope', 'Lamp', 'Map']) {
    await bea.keyboard.type(item)
    await bea.keyboard.press('Enter')
  }
  for (const item of ['Rope', 'Lamp', 'Map']) await detail(bea).getByRole('checkbox', { name: item }).waitFor()

  await detail(bea).getByRole('textbox', { name: 'Write a comment' }).fill('Who brings it?')
  await detail(bea).getByRole('textbox', { name: 'Title' }).fill('Tent for the whole family')
  await ask(ada, 'ada', `/tasks/${id}/edits`, taskEdit({}, 'delete'))
  await bea.getByRole('dialog', { name: 'This task was deleted' }).waitFor()
  await bea.getByText('You were writing a comment: Who brings it?').waitFor()
  await bea.getByRole('button', { name: 'Show' }).first().click()
  await bea.getByRole('dialog', { name: 'Not saved' }).getByText('Tent for the whole family').waitFor()
  await bea.getByRole('button', { name: 'Discard' }).click()
  await bea.getByText('Everything is saved.').waitFor()
})

test('the status menu shows what somebody types, and the menu of the task opens on its title', async () => {
  const {
    pages: [ada],
  } = await openTask(['ada'])
  await detail(ada).getByRole('button', { name: 'Status' }).click()
  await ada.getByRole('menuitemradio', { name: 'In Progress' }).waitFor()
  await ada.keyboard.type('prox')
  expect(await ada.getByRole('menuitemradio').count()).toBe(0)
  await ada.keyboard.press('Backspace')
  await ada.keyboard.press('Enter')
  await detail(ada).getByText('In Progress', { exact: true }).waitFor()
  // A title in another script begins where the page does.
  const title = ada.getByRole('dialog').getByRole('textbox', { name: 'Title' })
  await title.fill('چادر')
  expect(await title.evaluate(field => getComputedStyle(field).textAlign)).toBe('left')
  await title.fill('Tent')
  await title.click({ button: 'right' })
  await ada.getByRole('menuitem', { name: 'Repeat task' }).click()
  await ada.getByRole('dialog', { name: 'Repeat' }).waitFor()
})
