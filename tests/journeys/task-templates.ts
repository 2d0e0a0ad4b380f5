import { expect, test } from 'vitest'
import { ask, visit } from '#tests/journey.ts'
import { taskEdit } from '#tests/taskEdit.ts'

test('somebody finds a template by what they call it, looks at it and gets its board, in their language', async () => {
  const page = await visit('/Templates', { person: 'ada', language: 'fa' })
  await page.getByRole('searchbox').fill('Bug Tracker')
  await page.getByRole('button', { name: /^رفع باگ‌ها/ }).click()
  await page.getByRole('heading', { name: 'رفع باگ‌ها' }).waitFor()
  const bug = page.locator('.board').getByText('باگ گزارش‌شده را بازتولید کنید')
  await bug.waitFor()
  await page.getByRole('button', { name: /^در حال انجام/ }).click()
  await bug.waitFor({ state: 'detached' })
  await page.getByRole('button', { name: 'همه ۶' }).waitFor()

  await page.getByRole('button', { name: 'استفاده از این قالب' }).click()
  await page.getByRole('dialog').getByRole('button', { name: 'ایجاد', exact: true }).click()
  await page.getByRole('button', { name: 'باز کردن لیست' }).click()
  await page.waitForURL(/ListView/)
  await bug.waitFor()
})

test('a task that was saved as a template begins others, without its people and dates', async () => {
  const ada = await visit('about:blank', { person: 'ada', language: 'en' })
  const [first, second, third] = await Promise.all(
    ['Events', 'Fairs', 'Markets'].map(name => ask(ada, 'ada', '/entities/List', { name, space_id: 'studio' })),
  )
  const stand = {
    title: 'Build the stand',
    description: 'Bring the long table.',
    priority: 'high',
    tags: ['logistics'],
    due_date: '2030-05-01',
    assignee_emails: ['bea@example.com'],
    list_id: first!.id,
  }
  await ask(ada, 'ada', '/tasks/stand/edits', taskEdit(stand, 'create'))
  await ada.goto(`/TaskPermalink?task_id=stand`)
  await ada.getByRole('button', { name: 'More actions' }).first().click()
  await ada.getByRole('menuitem', { name: 'More' }).click()
  await ada.getByRole('menuitem', { name: 'Save as template' }).click()
  const dialog = ada.getByRole('dialog', { name: 'Save as template' })
  await dialog.getByText('Bring the long table.').waitFor()
  await dialog.getByRole('switch').click()
  await dialog.getByRole('button', { name: 'Save' }).click()
  await ada.getByText('Template saved').waitFor()

  const bea = await visit(`/ListView?list_id=${second!.id}`, { person: 'bea' })
  await bea.getByRole('button', { name: 'From Template' }).click()
  await bea.getByRole('button', { name: /^Build the stand/ }).click()
  await bea.getByRole('button', { name: 'Use this template' }).click()
  await bea.getByText('Task created').waitFor()
  const [task] = await ask(bea, 'bea', '/entities/Task/filter', { query: { list_id: second!.id } })
  const { title, description, priority, tags } = stand
  expect(task).toMatchObject({ title, description, priority, tags })
  expect([task.due_date, task.assignee_emails]).toEqual([undefined, undefined])

  // What the template says is not enough where each task must say more.
  const size = { name: 'Size', field_type: 'text', is_required: true }
  await ask(ada, 'ada', '/entities/CustomField', { ...size, location_type: 'list', location_id: third!.id })
  await bea.goto(`/ListView?list_id=${third!.id}`)
  await bea.getByRole('button', { name: 'From Template' }).click()
  await bea.getByRole('button', { name: /^Build the stand/ }).click()
  await bea.getByRole('button', { name: 'Use this template' }).click()
  const form = bea.getByRole('dialog', { name: 'New task' })
  await form.getByText('Bring the long table.').waitFor()
  await form.getByText('Size *').waitFor()
})
