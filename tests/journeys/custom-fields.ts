/*
 * Drives custom fields through the browser: they are made in a manager, filled in from a task's
 * dialog, copied between lists, and used as a button. Each test gets a list of its own from
 * `prepare`, which sends requests instead of clicking and leaves one task called Tent in it.
 * `openTask` then brings a page to that task, and `detail` finds its dialog by the same title.
 * Values are looked up in the inputs and, through `readValues`, in what the server answers. Pages
 * are updated some time after an action, so nearly every step waits for something to be seen
 * before the next one begins.
 */
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { dropFiles } from '#tests/dropFiles.ts'
import { ask, visit } from '#tests/journey.ts'
import { listKept } from '#tests/listKept.ts'
import { taskEdit } from '#tests/taskEdit.ts'

/**
 * The dialog is named after the task, so this works only as long as `prepare` calls its task Tent.
 */
const detail = (page: Page) => page.getByRole('dialog', { name: 'Tent' })

/** A list with these fields, and its one task. */
async function prepare(page: Page, name: string, fields: [name: string, type: string, options?: string[]][]) {
  const { id: list_id } = await ask(page, 'ada', '/entities/List', { name, space_id: 'studio' })
  // The position in the array becomes the order, and the key is the name in small letters: “See
  // also” at index 13 gets the key “see also”. Within the loop `name` is that of the field and
  // hides the list's. An empty array makes no fields, which is what tests want that add them by
  // hand.
  for (const [order, [name, field_type, options]] of fields.entries())
    await ask(page, 'ada', '/entities/CustomField', {
      name,
      field_type,
      options,
      order,
      key: name.toLowerCase(),
      location_type: 'list',
      location_id: list_id,
    })
  // The id is chosen here and derived from the list's, so two lists made in one test, such as
  // Workshop and Garden, hold two different tasks called Tent.
  const id = `tent-${list_id}`
  await ask(page, 'ada', `/tasks/${id}/edits`, taskEdit({ title: 'Tent', list_id }, 'create'))
  return { id, list_id }
}

/**
 * The filter answers with an array. If no task has this id, reading the first entry throws, so a
 * wrong id does not pass for a task without values. The request is made as ada, whichever page is
 * given.
 */
const readValues = async (page: Page, id: string) =>
  (await ask(page, 'ada', '/entities/Task/filter', { query: { id } }))[0].custom_fields_values

/**
 * Takes the first row of the list, so Tent has to be the only task there when this is called.
 * Further tasks may be added once the dialog is open.
 */
async function openTask(page: Page, { list_id }: { list_id: string }) {
  await page.goto(`/ListView?list_id=${list_id}`)
  await page.locator('.row-table-row').first().getByRole('link').click()
  await detail(page).waitFor()
}

test('fields are added to a list, filled in, and copied to another list', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  const task = await prepare(ada, 'Workshop', [])
  // The list to copy to has to be there before the copying, as it is searched for by its name.
  const other = await prepare(ada, 'Garden', [])
  await openTask(ada, task)
  await detail(ada).getByRole('button', { name: 'Add field' }).click()
  const manager = ada.getByRole('dialog', { name: 'Custom fields' })
  for (const [name, type, options] of [
    ['Budget', 'Number'],
    ['Colour', 'Dropdown', 'Red, Green'],
    ['Papers', 'Files'],
  ] as const) {
    // In the first round the form already stands open; afterwards it has to be opened. The button
    // that opens it and the one that sends it have the same name, so the click at the end of the
    // round is the one that saves.
    if (name !== 'Budget') await manager.getByRole('button', { name: 'Add field' }).click()
    await manager.getByLabel('Name').fill(name)
    await manager.getByLabel('Type').click()
    // The choices are sought on the whole page, not within the manager. `exact` keeps out types
    // whose names merely contain this one.
    await ada.getByRole('option', { name: type, exact: true }).click()
    // Labels are otherwise matched by any part and regardless of case, so without `exact` this
    // could also find “More options for Budget”.
    if (options) await manager.getByLabel('Options', { exact: true }).fill(options)
    await ada.screenshot({ path: '.cache/look/field-form.png' })
    await manager.getByRole('button', { name: 'Add field' }).click()
    // The next round begins only when the new field is listed, so a form is not opened while the
    // one before is still being saved.
    await manager.getByRole('listitem', { name }).waitFor()
  }
  await ada.screenshot({ path: '.cache/look/field-manager.png' })
  await manager.getByRole('button', { name: 'More options for Colour' }).click()
  await ada.getByRole('menuitem', { name: 'Copy to another list…' }).click()
  await ada.getByRole('dialog', { name: 'Copy Colour to another list' }).getByPlaceholder('Find a list').fill('Garden')
  await ada.getByRole('option', { name: /Garden/ }).click()
  await ada.getByRole('button', { name: 'Copy', exact: true }).click()
  await ada.getByText('Field copied to Garden').waitFor()
  await ada.keyboard.press('Escape')
  // The task's dialog is used next, so the manager has to be gone first.
  await manager.waitFor({ state: 'detached' })

  // Matches the name alone or followed by a colon, so “Budget” and “Budget: 12” are found, but
  // “Budget plan” is not. The name goes into the pattern as it is and must hold no characters that
  // mean something there.
  const field = (name: string) => detail(ada).getByLabel(new RegExp(`^${name}(:|$)`))
  await field('Budget').fill('12.5')
  await field('Colour').click()
  await ada.getByRole('option', { name: 'Green' }).click()
  // Listening starts before the click. Begun afterwards, it could miss the event and wait until
  // the time is up.
  const chooser = ada.waitForEvent('filechooser')
  await detail(ada).getByRole('button', { name: 'Add files to Papers' }).click()
  await (
    await chooser
  ).setFiles([
    { name: 'plan.txt', mimeType: 'text/plain', buffer: Buffer.from('A plan') },
    { name: 'bill.txt', mimeType: 'text/plain', buffer: Buffer.from('A bill') },
  ])
  await detail(ada).getByRole('button', { name: 'Remove plan.txt' }).waitFor()
  // A field made in the form gets a key that is not known here, only how it begins. The result is
  // a pair of key and value, or undefined while nothing is stored.
  const papers = async () => Object.entries(await readValues(ada, task.id)).find(([key]) => key.startsWith('papers'))
  // Two entries in the value stand for two stored files. This is polled because the button for
  // plan.txt says nothing about whether both have reached the server.
  await expect.poll(papers).toEqual([expect.anything(), [expect.anything(), expect.anything()]])
  // After this the inputs no longer hold what was typed, so what they show has been loaded again.
  await ada.reload()
  await expect.poll(() => field('Budget').inputValue()).toBe('12.5')
  await field('Colour').getByText('Green').waitFor()
  await detail(ada).getByRole('button', { name: 'Open bill.txt' }).waitFor()
  await ada.screenshot({ path: '.cache/look/fields-filled.png' })
  await detail(ada).getByRole('button', { name: 'Add field' }).click()
  // “Add field” in the task opens the manager at its form, which has to be left to get at the
  // fields already there.
  await manager.getByRole('button', { name: 'Cancel' }).click()
  await manager.getByRole('button', { name: 'More options for Colour' }).click()
  await ada.getByRole('menuitem', { name: 'Edit' }).click()
  // Options can be parted by line breaks as well as by commas. The second of the two is replaced
  // in its place, so Green becomes Lime, and the task that had Green has to show Lime without
  // being touched.
  await manager.getByLabel('Options', { exact: true }).fill('Red\nLime')
  await manager.getByText('Tasks that have Green get Lime.').waitFor()
  await manager.getByRole('button', { name: 'Save' }).click()
  await ada.keyboard.press('Escape')
  await field('Colour').getByText('Lime').waitFor()

  await openTask(ada, other)
  await detail(ada).getByRole('button', { name: 'Add field' }).click()
  // Only Colour was copied to Garden. Budget is offered there by name, and one click puts it into
  // the list.
  await manager.getByRole('button', { name: 'Budget' }).click()
  await manager.getByRole('button', { name: 'More options for Budget' }).click()
  await ada.getByRole('menuitem', { name: 'Delete' }).click()
  await ada.getByRole('button', { name: 'Remove' }).click()
  // Waiting until the entry is gone makes the next wait for it prove that “Undo” brought it back;
  // otherwise the old entry could still be found.
  await manager.getByRole('listitem', { name: 'Budget' }).waitFor({ state: 'detached' })
  await ada.getByRole('button', { name: 'Undo' }).click()
  await manager.getByRole('listitem', { name: 'Budget' }).waitFor()
  await ada.keyboard.press('Escape')
  await field('Budget').waitFor()
  await field('Colour').click()
  await ada.getByRole('option', { name: 'Red' }).click()
  await field('Colour').getByText('Red').waitFor()
})

test('a field is there for one task alone, and whoever finds one of their personal list changes it', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  const { id, list_id } = await prepare(ada, 'Attic', [])
  // A neighbour in the same list, to show that a field made for Tent alone does not appear there.
  await ask(ada, 'ada', `/tasks/box-${list_id}/edits`, taskEdit({ title: 'Box', list_id }, 'create'))
  await ada.goto(`/CustomFields?task_id=${id}`)
  // The page and the form both have a button “Add field”; looking within the form picks the one
  // that sends.
  const form = ada.locator('.field-form')
  const row = (name: string) => ada.getByRole('listitem', { name })
  await ada.getByRole('button', { name: 'Add field' }).click()
  await form.getByLabel('Name').fill('Poles')
  await form.getByLabel('Shows in').click()
  await ada.getByRole('option', { name: 'This task and subtasks' }).click()
  await form.getByRole('button', { name: 'Add field' }).click()
  await row('Poles').waitFor()
  await ada.goto(`/CustomFields?task_id=box-${list_id}`)
  // The title is waited for first, since on a page that has not loaded yet the missing field would
  // prove nothing.
  await ada.getByText('Box', { exact: true }).waitFor()
  await row('Poles').waitFor({ state: 'detached' })

  const own = {
    name: 'Mood',
    field_type: 'text',
    key: 'mood',
    location_type: 'personal',
    location_id: 'ada@example.com',
  }
  await ask(ada, 'ada', '/entities/CustomField', own)
  await ada.goto('/CustomFields')
  await ada.getByRole('button', { name: 'More options for Mood' }).click()
  await ada.getByRole('menuitem', { name: 'Edit' }).click()
  await form.getByLabel('Name').fill('Humour')
  await form.getByRole('button', { name: 'Save' }).click()
  await row('Humour').waitFor()
  // Renaming leaves the key as it was, so the field is still found by “mood” although it is now
  // called Humour. The match also shows that the edit has not moved it away from its person.
  const [field] = await ask(ada, 'ada', '/entities/CustomField/filter', { query: { key: 'mood' } })
  expect(field).toMatchObject({ name: 'Humour', location_type: 'personal', location_id: 'ada@example.com' })
})

test('values of custom fields are filled in where they stand, and two people can do it at once', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  const bea = await visit('about:blank', { person: 'bea' })
  const task = await prepare(ada, 'Camping', [
    ['Budget', 'number'],
    ['Colour', 'dropdown', ['Red', 'Green', 'Blue']],
    ['Extras', 'labels', ['Lamp', 'Rope']],
    ['Maker', 'text'],
    ['Delivery', 'date'],
    ['Packed', 'checkbox'],
    ['Packers', 'people'],
    ['Price', 'money'],
    ['Shop', 'website'],
    ['Rating', 'rating'],
    ['Notes', 'textarea'],
    ['Papers', 'files'],
    ['Votes', 'voting'],
    ['See also', 'tasks'],
  ])
  await openTask(ada, task)
  await openTask(bea, task)
  // Takes the first match, as an action on a locator that finds several elements throws.
  const field = (page: Page, name: string) =>
    detail(page)
      .getByLabel(new RegExp(`^${name}(:|$)`))
      .first()
  await field(ada, 'Budget').fill('1,250.5')
  // Going on to the next field is what saves Budget: nobody presses Enter, yet Bea has to see it.
  await field(ada, 'Maker').click()
  await expect.poll(() => field(bea, 'Budget').inputValue()).toBe('1,250.5')
  // These words are not saved yet when Bea's choice of a colour arrives. They have to outlast that
  // update, which shows when Enter sends them to her page.
  await ada.keyboard.type('North Wind')
  await field(bea, 'Colour').click()
  await bea.getByRole('option', { name: 'Green' }).click()
  await field(ada, 'Colour').getByText('Green').waitFor()
  await ada.keyboard.press('Enter')
  await expect.poll(() => field(bea, 'Maker').inputValue()).toBe('North Wind')
  await field(ada, 'Maker').fill('South Wind')
  // Escape gives up what was typed, and the input goes back to the last saved value.
  await ada.keyboard.press('Escape')
  await expect.poll(() => field(ada, 'Maker').inputValue()).toBe('North Wind')
  await field(ada, 'Extras').click()
  await ada.getByRole('option', { name: 'Lamp' }).click()
  await ada.getByRole('option', { name: 'Rope' }).click()
  await ada.screenshot({ path: '.cache/look/fields-menu.png' })
  await ada.keyboard.press('Escape')
  await field(ada, 'Packed').check()
  // The count is part of the button's name, so each step also waits for the other person's vote:
  // Bea votes at 0, Ada finds 1 and votes, and Bea sees 2.
  await detail(bea).getByRole('button', { name: 'Vote for: 0' }).click()
  await detail(ada).getByRole('button', { name: 'Vote for: 1' }).click()
  await detail(bea).getByRole('button', { name: 'Vote for: 2' }).waitFor()
  await field(ada, 'Delivery').click()
  // A day from the middle of the month cannot also stand in the calendar as one of a neighbouring
  // month.
  await ada.getByRole('gridcell', { name: ' 15 ' }).click()
  // Both prices are typed before either is saved, so that Bea's 101 rests on a value which Ada's
  // 99 then replaces.
  await field(bea, 'Price').fill('101')
  await field(ada, 'Price').fill('99')
  await ada.keyboard.press('Enter')
  // Bea presses Enter only when 99 is stored. Without this wait either of the two could come
  // first, and the outcome would be left to chance.
  await expect.poll(async () => (await readValues(ada, task.id)).price?.amount).toBe(99)
  await bea.keyboard.press('Enter')
  await bea.getByText('Both versions preserved').first().waitFor()
  await expect.poll(() => field(bea, 'Price').inputValue()).toBe('99')
  await field(ada, 'Shop').fill('www.example.com/tents')
  // Counting starts at 0, so this is the fourth button.
  await field(ada, 'Rating').getByRole('button').nth(3).click()
  await field(ada, 'Notes').fill('Two poles are missing.\nAsk for them.')
  // Made only now because `openTask` takes the first row, and with a second task in the list that
  // might not be Tent.
  await ask(ada, 'ada', '/tasks/stove/edits', taskEdit({ title: 'Stove', list_id: task.list_id }, 'create'))
  await detail(ada).getByRole('button', { name: 'Add a task to See also' }).click()
  // The keys go to whatever has the focus, so this relies on the click before having put it into
  // the search.
  await ada.keyboard.type('Stov')
  await ada.getByRole('option', { name: /Stove/ }).click()
  await detail(bea).getByRole('link', { name: 'Stove' }).waitFor()
  await ada.reload()
  await detail(ada).waitFor()
  await expect.poll(() => field(ada, 'Budget').inputValue()).toBe('1,250.5')
  await expect.poll(() => field(ada, 'Maker').inputValue()).toBe('North Wind')
  await expect.poll(() => field(ada, 'Notes').inputValue()).toBe('Two poles are missing.\nAsk for them.')
  await field(ada, 'Extras').getByText('Rope').waitFor()
  await ada.screenshot({ path: '.cache/look/fields.png' })
})

test('whoever writes titles into a list is asked once for what every task there must have', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  const { list_id } = await prepare(ada, 'Harbour', [])
  const field = { name: 'Berth', field_type: 'text', is_required: true, location_type: 'list', location_id: list_id }
  // No key is given here. The values are later found under the id that comes back.
  const { id } = await ask(ada, 'ada', '/entities/CustomField', field)
  await ada.goto(`/ListView?list_id=${list_id}`)
  await ada.getByRole('heading', { name: 'Harbour' }).waitFor()
  await ada.locator('.row-table-row').first().waitFor()
  await ada.locator('.row-group').first().hover()
  await ada.locator('.row-group-tools button').first().click()
  const title = ada.getByRole('textbox', { name: 'New task' })
  // A paste event with its own data leaves the real clipboard alone. Two lines stand for two
  // titles, hence “Add 2 tasks” below. It has to bubble to reach handlers further up, and be
  // cancelable so that they can keep the browser from pasting too.
  await title.evaluate(element => {
    const clipboardData = new DataTransfer()
    clipboardData.setData('text/plain', 'Oars\nRope')
    element.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }))
  })
  const question = ada.getByRole('dialog', { name: 'Every task here needs this' })
  // Sent empty first: this has to be refused with the field's name, and the question has to stay
  // open for the answer.
  await question.getByRole('button', { name: 'Add 2 tasks' }).click()
  await question.getByText('Please fill in “Berth”.').waitFor()
  await question.getByRole('textbox').fill('12')
  await question.getByRole('button', { name: 'Add 2 tasks' }).click()
  await ada.locator('.row-table-row').filter({ hasText: 'Rope' }).waitFor()
  const made = async () => {
    const tasks = await ask(ada, 'ada', '/entities/Task/filter', { query: { list_id, title: ['Oars', 'Rope'] } })
    return tasks.map((task: { custom_fields_values: object }) => task.custom_fields_values)
  }
  // One answer goes to both tasks, so each of them holds 12 under the field's id.
  await expect.poll(made).toEqual([{ [id]: '12' }, { [id]: '12' }])
})

test('a list gets a button, and a colleague runs an automation with it', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  const task = await prepare(ada, 'Orders', [])
  // The rule has to exist before the field, whose form offers it by name. It runs on request only,
  // and the title is put into its comment, so for Tent that reads “Ordered: Tent”.
  await ask(ada, 'ada', '/functions/createAutomationRule', {
    name: 'Order again',
    scope_type: 'LIST',
    scope_id: task.list_id,
    run_as_user_email: '',
    trigger_json: { eventType: 'manual.requested', filtersJson: {} },
    actions_json: [{ type: 'add_comment', params: { comment: 'Ordered: {{task.title}}' } }],
    is_active: true,
  })
  await openTask(ada, task)
  await detail(ada).getByRole('button', { name: 'Add field' }).click()
  const manager = ada.getByRole('dialog', { name: 'Custom fields' })
  await manager.getByLabel('Name').fill('Order it')
  await manager.getByLabel('Type').click()
  await ada.getByRole('option', { name: 'Button', exact: true }).click()
  await manager.getByLabel('Automation').click()
  await ada.getByRole('option', { name: 'Order again' }).click()
  await manager.getByRole('button', { name: 'Add field' }).click()
  await manager.getByRole('listitem', { name: 'Order it' }).waitFor()

  const bea = await visit('about:blank', { person: 'bea' })
  await openTask(bea, task)
  await detail(bea).getByRole('button', { name: 'Order it' }).click()
  await detail(bea).getByText('Ordered: Tent').first().waitFor()

  // Also from its column in the list.
  await bea.goto(`/ListView?list_id=${task.list_id}`)
  // The column has to be switched on in the view before its button can be found in the row.
  await bea.getByRole('button', { name: 'View settings' }).click()
  await bea.getByRole('switch', { name: 'Order it' }).click()
  await bea.keyboard.press('Escape')
  await bea.locator('.row-table-row').getByRole('button', { name: 'Order it' }).click()
  // From the list, a dialog with the same name comes up first, and only the button in it starts
  // the automation.
  await bea.getByRole('dialog', { name: 'Order it' }).getByRole('button', { name: 'Order it' }).click()
  await bea.getByText('“Order it” has begun').waitFor()
})

test('a file that somebody adds to a field without a connection is there once, also if their page ends just when it arrives', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  const { id } = await prepare(ada, 'Ferries', [['Tickets', 'files']])
  await ada.goto(`/TaskPermalink?task_id=${id}`)
  const place = ada.getByRole('button', { name: 'Add files to Tickets' })
  await place.waitFor()
  await ada.waitForLoadState('networkidle') // what keeps files comes after the page
  await ada.context().setOffline(true)
  await dropFiles(place, [{ name: 'ferry.txt', type: 'text/plain', content: 'At six' }])
  // The connection may come back only when one entry is kept; before that there would be nothing
  // to send later.
  await expect.poll(() => listKept(ada)).toHaveLength(1)
  const readTickets = async () => {
    // A task without values and one without tickets both count as an empty array, so polling can
    // begin before the file has arrived.
    const { tickets = [] } = (await readValues(ada, id)) ?? {}
    return tickets.map(({ file_name }: { file_name: string }) => file_name)
  }
  // The request goes on to the server, but its answer is not handed to the page. So the file is
  // stored while the page still takes it for unsent. This has to be set up before the connection
  // returns.
  await ada.route(`**/tasks/${id}/edits`, route => void route.fetch()) // the page never hears of it
  await ada.context().setOffline(false)
  await expect.poll(readTickets).toEqual(['ferry.txt'])
  await ada.unrouteAll()
  // A dialog raised on leaving the page is accepted, so that the reload goes ahead with an edit
  // still unanswered.
  ada.on('dialog', dialog => void dialog.accept())
  await ada.reload()
  await place.waitFor()
  // The reloaded page has to let go of what was kept. Only after that, and once the network is
  // quiet, does a single name prove that the file was not added a second time.
  await expect.poll(() => listKept(ada)).toEqual([])
  await ada.waitForLoadState('networkidle')
  expect(await readTickets()).toEqual(['ferry.txt'])
})
