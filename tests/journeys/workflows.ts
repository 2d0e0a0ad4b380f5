import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { ask, visit } from '#tests/journey.ts'
import { taskEdit } from '#tests/taskEdit.ts'
import { taskRow } from '#tests/taskList.ts'

const row = (page: Page, name: string) => page.locator('.sidebar-row').filter({ hasText: name })
const card = (page: Page, name: string) => page.getByRole('group', { name: `${name}. Drag` })

async function openList(page: Page, name: string) {
  const list = await ask(page, 'ada', '/entities/List', { name, space_id: 'studio' })
  await page.goto(`/ListView?list_id=${list.id}`)
  return list.id as string
}

async function editStatuses(page: Page, list: string) {
  await row(page, list).click({ button: 'right' })
  await page.getByRole('menuitem', { name: 'Edit statuses' }).click()
  await page.getByRole('dialog', { name: 'Edit statuses' }).waitFor()
}

async function addStatus(page: Page, name: string) {
  await page.getByRole('button', { name: 'Add Active status' }).click()
  await page.getByRole('textbox', { name: 'New Active status name' }).fill(name)
  await page.keyboard.press('Enter')
  await card(page, name).waitFor()
}

async function apply(page: Page) {
  await page.getByRole('button', { name: 'Apply changes' }).click()
  const question = page.getByRole('dialog', { name: 'Apply without saving a template?' })
  await question.getByRole('button', { name: 'Apply changes' }).click()
}

async function applyAndClose(page: Page) {
  await apply(page)
  await page.getByRole('dialog').waitFor({ state: 'detached' })
}

test('a list gets statuses of its own, and tasks of a deleted one move to another', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  const list_id = await openList(ada, 'Posters')
  await ask(ada, 'ada', '/tasks/print/edits', taskEdit({ title: 'Print', list_id, status: 'review' }, 'create'))
  await editStatuses(ada, 'Posters')
  await ada.getByRole('button', { name: 'Add Active status' }).click()
  await ada.keyboard.type('Prof')
  await ada.keyboard.press('Escape') // ends the typing, and not the editor
  await addStatus(ada, 'Proof')
  await card(ada, 'Proof').focus()
  for (const key of ['Space', 'ArrowUp', 'ArrowUp', 'Space']) {
    await ada.keyboard.press(key)
    await ada.waitForTimeout(300) // the card is on its way
  }
  await ada.getByRole('button', { name: 'More options for Review' }).click()
  await ada.getByRole('menuitem', { name: 'Delete' }).click()
  await apply(ada)

  await ada.getByRole('dialog', { name: 'Different statuses' }).waitFor()
  await ada.getByRole('combobox', { name: 'Choose replacement for Review' }).click()
  await ada.getByRole('option', { name: 'Proof' }).click()
  await ada.getByRole('button', { name: 'Replace and apply' }).click()
  await ada.getByRole('dialog').waitFor({ state: 'detached' })

  const [task] = await ask(ada, 'ada', '/entities/Task/filter', { query: { id: 'print' } })
  expect(task.status).toBe('proof')
  await editStatuses(ada, 'Posters')
  const active = ada.getByRole('group', { name: 'Active statuses' })
  await active.getByText('Proof').waitFor()
  expect(await active.locator('bdi').allTextContents()).toEqual(['Proof', 'In Progress'])
})

test('by keyboard, too, a status gets into another group', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  await openList(ada, 'Leaflets')
  await editStatuses(ada, 'Leaflets')
  await ada.getByRole('button', { name: 'More options for Review' }).press('Enter')
  await ada.getByRole('menuitem', { name: 'Move to Done' }).press('Enter')
  const done = ada.getByRole('group', { name: 'Done statuses' })
  await done.getByText('Review').waitFor()
  await applyAndClose(ada)
  await editStatuses(ada, 'Leaflets')
  await done.getByText('Review').waitFor()
})

test('two people edit two lists of one space at once, and both changes stand', async () => {
  const [ada, tab] = await Promise.all(['ada', 'ada'].map(person => visit('about:blank', { person })))
  const lists = [
    { page: ada!, name: 'Flyers', status: 'Folding' },
    { page: tab!, name: 'Banners', status: 'Sewing' },
  ]
  for (const { page, name, status } of lists) {
    await openList(page, name)
    await editStatuses(page, name)
    await addStatus(page, status)
  }
  for (const { page } of lists) await applyAndClose(page)
  for (const { page, name, status } of lists) {
    await editStatuses(page, name)
    await card(page, status).waitFor()
  }
})

test('what somebody saves as a template is there for every list, and follows when they apply it changed', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  const templates = ada.getByRole('combobox', { name: 'Status templates' })
  const question = (name: string) => ada.getByRole('dialog', { name })
  await ask(ada, 'ada', '/entities/List', { name: 'Calendars', space_id: 'studio' })
  await openList(ada, 'Brochures')
  await editStatuses(ada, 'Brochures')
  // Typed, and not yet added.
  await ada.getByRole('button', { name: 'Add Active status' }).click()
  await ada.getByRole('textbox', { name: 'New Active status name' }).fill('Folding')
  await ada.getByRole('button', { name: 'Template options' }).click()
  await ada.getByRole('menuitem', { name: 'New reusable template' }).click()
  await question('Save status template').getByRole('textbox').fill('Print')
  await ada.keyboard.press('Enter')
  await templates.getByText('Print').waitFor()
  await ada.getByRole('button', { name: 'Apply changes' }).click()
  await ada.getByRole('dialog').waitFor({ state: 'detached' })

  await editStatuses(ada, 'Calendars')
  await templates.click()
  await ada.getByRole('option', { name: 'Print' }).click()
  await card(ada, 'Folding').waitFor()
  await addStatus(ada, 'Punching')
  await templates.getByText('(modified)').waitFor()

  // A colleague has been quicker, and what they have added stays.
  const [print] = await ask(ada, 'ada', '/entities/WorkflowTemplate/filter', { query: { name: 'Print' } })
  const items = [...print.items, { value: 'binding', name: 'Binding', group: 'active' }]
  const theirs = { template_id: print.id, revision: print.record_revision, name: 'Print', items }
  await ask(ada, 'ada', '/functions/updateWorkflowTemplate', theirs)
  await ada.getByRole('button', { name: 'Template options' }).click()
  await ada.getByRole('menuitem', { name: 'Update template' }).click()
  await ada.getByText('The template could not be updated.').waitFor()
  await templates.click()
  await ada.getByRole('option', { name: 'Print' }).click()
  await card(ada, 'Binding').waitFor()
  await addStatus(ada, 'Punching')
  await templates.getByText('(modified)').waitFor()
  await ada.getByRole('button', { name: 'Apply changes' }).click()
  await question('Save and apply changes to “Print”?').getByRole('button', { name: 'Save & apply' }).click()
  await ada.getByRole('dialog').waitFor({ state: 'detached' })
  await editStatuses(ada, 'Brochures')
  await templates.click()
  await ada.getByRole('option', { name: 'Print' }).click()
  await card(ada, 'Punching').waitFor()
})

test('what one list calls a status is said of its own tasks and automations, and not of everybody’s', async () => {
  const page = await visit('about:blank', { person: 'ada' })
  const make = (name: string) => ask(page, 'ada', '/entities/List', { name, space_id: 'studio' })
  const [press, ...others] = [await make('Covers'), await make('Binding'), await make('Atelier')].toReversed()
  const space = await page.request.get('/api/entities/Space/studio', {
    headers: { authorization: 'Bearer ada', 'x-workspace-id': 'workspace' },
  })
  await ask(page, 'ada', '/functions/updateSpaceStatuses', {
    space_id: 'studio',
    statuses: [
      { value: 'todo', name: 'To Do', group: 'not_started' },
      { value: 'in_progress', name: 'On the press', group: 'active' },
      { value: 'done', name: 'Done', group: 'done' },
    ],
    statuses_scope_type: 'list',
    statuses_scope_id: press.id,
    expected_status_workflow_revision: (await space.json()).status_workflow_revision ?? 0,
  })
  for (const { id: list_id, name: title } of [press, ...others])
    await ask(page, 'ada', `/tasks/${title}/edits`, taskEdit({ title, list_id, status: 'in_progress' }, 'create'))
  await ask(page, 'ada', '/functions/createAutomationRule', {
    name: 'Begun',
    scope_type: 'LIST',
    scope_id: press.id,
    run_as_user_email: 'ada@example.com',
    trigger_json: { eventType: 'task.status_changed', filtersJson: { toStatus: 'in_progress' } },
    conditions_json: null,
    actions_json: [{ type: 'notify_assignee', params: {} }],
    is_active: true,
  })

  await page.goto('/MyTasks?tab=workspace&workspace=workspace')
  await taskRow(page, 'Atelier').waitFor()
  await page
    .getByRole('button', { name: /^In Progress/ })
    .first()
    .waitFor()
  await page.goto('/Automations')
  await page.getByText('When status changed to On the press').waitFor()
})
