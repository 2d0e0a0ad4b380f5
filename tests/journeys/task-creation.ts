import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { dropFiles } from '#tests/dropFiles.ts'
import { ask, visit } from '#tests/journey.ts'
import { taskEdit } from '#tests/taskEdit.ts'
import { newTaskField, taskRow } from '#tests/taskList.ts'

const form = (page: Page) => page.getByRole('dialog', { name: 'New task' })

/** Makes two lists, and opens the first. */
async function openList(person = 'ada') {
  const page = await visit('about:blank', { person })
  const list = async (name: string) =>
    (await ask(page, 'ada', '/entities/List', { name, space_id: 'studio' })).id as string
  const ids = [await list('Camping'), await list('Sailing')]
  await page.goto(`/ListView?list_id=${ids[0]}`)
  return { page, ids }
}

test('somebody writes a task down by keyboard, in a list that they have searched, and opens it over the same page', async () => {
  const { page } = await openList()
  await page.getByRole('button', { name: 'Search or jump to' }).click()
  await page.getByRole('option', { name: 'Create task' }).click()
  await page.getByRole('dialog', { name: 'Select a List' }).getByRole('combobox').waitFor()
  await page.keyboard.type('sail')
  await page.keyboard.press('Enter')
  await form(page)
    .getByRole('button', { name: /^List: .*Sailing$/ })
    .waitFor()
  await page.keyboard.type('Mend the sail')
  await form(page).getByRole('button', { name: 'Assignee' }).click()
  await page.getByRole('option', { name: 'Bea' }).click()
  await page.keyboard.press('Escape')
  await form(page).getByRole('button', { name: 'Due date' }).click()
  await page.getByRole('gridcell', { name: ' 15 ' }).click()
  await form(page).getByRole('button', { name: 'Priority' }).click()
  await page.getByRole('menuitemradio', { name: 'High' }).click()
  await form(page).getByRole('button', { name: 'Tags' }).click()
  await page.getByPlaceholder('Search or add tags...').fill('canvas')
  await page.keyboard.press('Enter')
  await form(page).getByRole('button', { name: 'Tags: canvas' }).waitFor()
  await page.keyboard.press('Control+Enter')
  await page.getByText('Mend the sail in Sailing').waitFor()
  await page.getByRole('link', { name: 'View task' }).click()
  const task = page.getByRole('dialog', { name: 'Mend the sail' })
  await task.waitFor()
  await page.reload()
  for (const value of ['Bea', /15|day|Tomorrow/, 'High', 'canvas']) await task.getByText(value).first().waitFor()
  await page.keyboard.press('Escape')
  await page.getByRole('heading', { name: 'Camping' }).waitFor()
})

test('whoever adds a task for themselves finds their own list beside those of the workspace', async () => {
  const page = await visit('/Home', { person: 'bea' })
  await page.getByRole('button', { name: 'Add Task' }).first().click()
  await page.getByRole('option', { name: 'Personal List' }).click()
  await form(page).getByText('Personal List').waitFor()
  await page.keyboard.type('Pay the rent')
  await page.keyboard.press('Control+Enter')
  await page.getByText('Task created').waitFor()
  const tasks = await ask(page, 'bea', '/entities/Task/filter', { query: { title: 'Pay the rent' } })
  expect(tasks).toMatchObject([{ personal_list: true }])
})

test('what is written of a task is there again after a reload, in its list alone, and goes out when the connection returns', async () => {
  const { page, ids } = await openList()
  await (await newTaskField(page)).fill('Pitch the tent')
  await form(page).getByLabel('Description').fill('Far from the river')
  await page.goto(`/ListView?list_id=${ids[1]}`)
  expect(await (await newTaskField(page)).inputValue()).toBe('')
  await page.goto(`/ListView?list_id=${ids[0]}`)
  expect(await (await newTaskField(page)).inputValue()).toBe('Pitch the tent')
  await page.context().setOffline(true)
  await page.keyboard.press('Control+Enter')
  await taskRow(page, 'Pitch the tent').waitFor()
  expect(await (await newTaskField(page)).inputValue()).toBe('')
  await page.context().setOffline(false)
  const stored = () => ask(page, 'ada', '/entities/Task/filter', { query: { list_id: ids[0] } })
  await expect.poll(stored).toMatchObject([{ title: 'Pitch the tent', description: 'Far from the river' }])
})

test('a task that somebody gives up leaves nothing behind in the next one', async () => {
  const { page } = await openList()
  await (await newTaskField(page)).fill('Sell the boat')
  await form(page).getByRole('button', { name: 'Assignee' }).click()
  await page.getByRole('option', { name: 'Bea' }).click()
  await page.keyboard.press('Escape')
  await dropFiles(form(page).getByLabel('Title'), [{ name: 'price.txt', type: 'text/plain', content: '1' }])
  await form(page).getByRole('button', { name: 'Remove price.txt' }).waitFor()
  const question = page.getByRole('dialog', { name: 'Discard this task?' })
  await page.keyboard.press('Escape')
  await question.getByRole('button', { name: 'Keep writing' }).click()
  expect(await form(page).getByLabel('Title').inputValue()).toBe('Sell the boat')
  await form(page).getByRole('button', { name: 'Close' }).click()
  await question.getByRole('button', { name: 'Discard' }).click()
  await form(page).waitFor({ state: 'detached' })
  expect(await (await newTaskField(page)).inputValue()).toBe('')
  await form(page).getByRole('button', { name: 'Assignee', exact: true }).waitFor()
  expect(await form(page).getByText('price.txt').count()).toBe(0)
})

test('a second task for somebody on one day makes the person choose, and both get the dates that were shown', async () => {
  const { page, ids } = await openList()
  const today = new Date().toISOString().slice(0, 10)
  const day = { assignee_emails: ['bea@example.com'], due_date: today, list_id: ids[0] }
  await ask(page, 'ada', '/tasks/tent/edits', taskEdit({ title: 'Tent', ...day }, 'create'))
  await (await newTaskField(page)).fill('Stove')
  await form(page).getByRole('button', { name: 'Assignee' }).click()
  await page.getByRole('option', { name: 'Bea' }).click()
  await page.keyboard.press('Escape')
  await form(page).getByRole('button', { name: 'Due date' }).click()
  await page.keyboard.press('Enter') // today has the focus
  await form(page).getByRole('button', { name: 'Due date: Today' }).press('Control+Enter')
  const review = page.getByRole('dialog', { name: 'Overlapping due dates' })
  await review.getByRole('radio', { name: 'Postpone existing work' }).click()
  await review.getByRole('button', { name: 'Apply and create' }).click()
  await page.getByText('Stove in Camping').waitFor()
  const dueOf = async (title: string) =>
    (await ask(page, 'ada', '/entities/Task/filter', { query: { title, list_id: ids[0] } }))[0].due_date
  expect(await dueOf('Stove')).toBe(today)
  expect((await dueOf('Tent')) > today).toBe(true)
})

test('a new task takes files along, and the fields of the list in which it ends up', async () => {
  const { page, ids } = await openList()
  const addField = async (name: string, location_id: string | undefined, more: object = {}) =>
    (
      await ask(page, 'ada', '/entities/CustomField', {
        name,
        location_type: 'list',
        location_id,
        field_type: 'text',
        ...more,
      })
    ).id
  await addField('Poles', ids[0])
  const sail = await addField('Sail', ids[1], { is_required: true })
  const papers = await addField('Papers', ids[1], { field_type: 'files' })
  const captain = await addField('Captain', ids[1], { field_type: 'signature' })
  await (await newTaskField(page)).fill('Pack')
  await form(page).getByRole('textbox', { name: 'Poles' }).fill('four')
  await dropFiles(form(page).getByLabel('Title'), [{ name: 'map.txt', type: 'text/plain', content: 'here' }])
  await form(page)
    .getByRole('button', { name: /^List: .*Camping$/ })
    .click()
  await page.keyboard.type('sailing')
  await page.keyboard.press('Enter')
  await form(page).getByRole('textbox', { name: 'Sail' }).waitFor()
  await form(page).getByRole('button', { name: 'Create task' }).click()
  await form(page).getByText('Please fill in “Sail”.').waitFor()
  await form(page).getByRole('textbox', { name: 'Sail' }).fill('red')
  const paper = { name: 'papers.txt', type: 'text/plain', content: 'yes' }
  await dropFiles(form(page).getByRole('button', { name: 'Add files to Papers' }), [paper])
  await form(page).getByRole('group', { name: 'Captain' }).getByRole('button', { name: 'Click to Sign' }).click()
  await page.getByRole('button', { name: 'Write it' }).click()
  const sheet = (await page.locator('canvas').boundingBox())!
  await page.mouse.move(sheet.x + 20, sheet.y + 20)
  await page.mouse.down()
  await page.mouse.move(sheet.x + 120, sheet.y + 60, { steps: 5 })
  await page.mouse.up()
  await page.screenshot({ path: '.cache/look/signature.png' })
  await page.getByRole('button', { name: 'Save signature' }).click()
  await form(page).getByRole('img', { name: 'Signature' }).waitFor()
  await form(page).getByRole('button', { name: 'Create task' }).click()
  await page.getByText('Pack in Sailing').waitFor()
  const [task] = await ask(page, 'ada', '/entities/Task/filter', { query: { list_id: ids[1] } })
  expect(task.attachments).toMatchObject([{ file_name: 'map.txt' }])
  expect(task.custom_fields_values).toMatchObject({
    [sail]: 'red',
    [papers]: [{ file_name: 'papers.txt' }],
    [captain]: { type: 'drawn', imageDataUrl: expect.stringMatching(/^data:image\/png/) },
  })
  expect(JSON.stringify(task)).not.toContain('four')
})

test('whoever misses a status while writing a task adds it there, and the task gets it', async () => {
  const { page } = await openList()
  await page.getByRole('button', { name: 'Add Task' }).first().click()
  await form(page).getByRole('button', { name: 'Status' }).click()
  await page.getByRole('menuitem', { name: 'Edit statuses' }).click()
  await page.getByRole('button', { name: 'Add Active status' }).click()
  await page.getByRole('textbox', { name: 'New Active status name' }).fill('Drying')
  await page.getByRole('button', { name: 'Apply changes' }).click()
  const question = page.getByRole('dialog', { name: 'Apply without saving a template?' })
  await question.getByRole('button', { name: 'Apply changes' }).click()
  await form(page).getByRole('button', { name: 'Status: Drying' }).waitFor()
})

test('several lines that are pasted as a title become a task each, if the person wants that', async () => {
  const { page } = await openList()
  const title = await newTaskField(page)
  await title.evaluate(element => {
    const clipboardData = new DataTransfer()
    clipboardData.setData('text/plain', '- [ ] Torch\n- [x] Water')
    element.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }))
  })
  await expect.poll(() => title.inputValue()).toBe('Torch Water')
  await form(page).getByRole('button', { name: 'Create 2 tasks' }).click()
  await taskRow(page, 'Torch').waitFor()
  await taskRow(page, 'Water').waitFor()
})
