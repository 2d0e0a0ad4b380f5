import { readFile } from 'node:fs/promises'
import type { Page } from 'playwright-core'
import { expect, test } from 'vitest'
import type { AutomationRuleFields } from '#common/automations/records.ts'
import { defaultAutomationSchedule } from '#common/automations/schedule.ts'
import { ask, visit } from '#tests/journey.ts'
import { taskEdit } from '#tests/taskEdit.ts'

const makeRule = (page: Page, person: string, name: string, fields: Partial<AutomationRuleFields> = {}) =>
  ask(page, person, '/functions/createAutomationRule', {
    name,
    scope_type: 'WORKSPACE',
    run_as_user_email: '',
    trigger_json: { eventType: 'task.completed', filtersJson: {} },
    actions_json: [{ type: 'notify_creator', params: {} }],
    is_active: true,
    ...fields,
  })
const row = (page: Page, name: string) => page.locator('.automation-rule').filter({ hasText: name })

test('somebody writes an automation as a sentence, tries it, and it comments on what a colleague completes', async () => {
  const ada = await visit('/Automations', { person: 'ada' })
  await ada.getByRole('button', { name: 'New automation' }).click()
  const editor = ada.getByRole('dialog', { name: 'New automation' })
  await editor.getByRole('textbox', { name: 'Name' }).fill('Say that it is done')
  await editor.getByRole('button', { name: 'Notify assignee' }).click()
  await ada.getByRole('option', { name: 'Add comment' }).first().click()
  await editor.getByRole('textbox', { name: 'Comment' }).fill('Well done: {{task.title}}')
  await editor.getByRole('button', { name: 'Test sample tasks' }).click()
  await editor.getByText('No actions were executed').waitFor()
  await editor.getByRole('button', { name: 'Save automation' }).click()
  await row(ada, 'Say that it is done').waitFor()

  const bea = await visit('about:blank', { person: 'bea' })
  const { id: list_id } = await ask(ada, 'ada', '/entities/List', { name: 'Harvest', space_id: 'studio' })
  const task = `apples-${list_id}`
  await ask(ada, 'ada', `/tasks/${task}/edits`, taskEdit({ title: 'Apples', list_id }, 'create'))
  await bea.goto(`/ListView?list_id=${list_id}`)
  await bea.getByText('Apples').first().click()
  await ask(bea, 'bea', `/tasks/${task}/edits`, taskEdit({ status: 'done' }))
  await bea.getByText('Well done: Apples').first().waitFor()
  await row(ada, 'Say that it is done')
    .getByText(/^(Just now|1 min)$/)
    .waitFor()
})

test('automations that were exported and deleted come back paused', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  for (const name of ['Spring', 'Summer', 'Autumn']) await makeRule(ada, 'ada', name)
  await ada.goto('/Automations')
  const onPage = async (name: string) => {
    await ada.getByRole('button', { name: 'More', exact: true }).first().click()
    await ada.getByRole('menuitem', { name }).click()
  }
  const choose = async () => {
    await onPage('Select automations')
    for (const name of ['Spring', 'Summer', 'Autumn']) await ada.getByRole('checkbox', { name }).check()
  }
  await choose()
  const coming = ada.waitForEvent('download')
  await ada.getByRole('button', { name: 'Export' }).click()
  const download = await coming
  expect(download.suggestedFilename()).toMatch(/^automation-export-\d{4}-\d\d-\d\d\.json$/)
  await ada.getByRole('button', { name: 'Delete', exact: true }).click()
  await ada.getByRole('dialog').getByRole('button', { name: 'Delete' }).click()
  await row(ada, 'Spring').waitFor({ state: 'detached' })

  await onPage('Import automations')
  await ada.getByLabel('Text of the export').fill(await readFile(await download.path(), 'utf8'))
  await ada.getByRole('button', { name: 'Import', exact: true }).click()
  for (const name of ['Spring', 'Summer', 'Autumn']) await row(ada, name).getByText('Paused').waitFor()
})

test('what a member has written runs once an admin has approved it in their inbox', async () => {
  const ada = await visit('/Inbox', { person: 'ada' })
  await makeRule(ada, 'bea', 'Tell me when it is done')
  await ada.getByText('Tell me when it is done').first().click()
  await ada.getByText('When task completed: notify the creator.').waitFor()
  await ada.getByRole('button', { name: 'Approve' }).click()
  await ada.getByText('Automation approved').waitFor()
  await ada.goto('/Automations')
  await expect.poll(() => row(ada, 'Tell me when it is done').getByText('approval').count()).toBe(0)
})

test('a stored automation is tried on what could happen, and what is kept is tried again', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  await makeRule(ada, 'ada', 'Greet', {
    trigger_json: { eventType: 'member.joined_workspace', filtersJson: {} },
    actions_json: [{ type: 'notify_people', params: { emailsText: 'bea@example.com', message: 'Hello' } }],
  })
  await ada.goto('/Automations')
  const openTest = async () => {
    await row(ada, 'Greet').hover()
    await row(ada, 'Greet').getByRole('button', { name: 'More' }).click()
    await ada.getByRole('menuitem', { name: 'Test' }).click()
  }
  await openTest()
  const dialog = ada.getByRole('dialog', { name: 'Greet' })
  await dialog.getByRole('button', { name: 'Run scenario' }).click()
  await dialog.locator('.trial-verdict').getByText('Would run').waitFor()
  await dialog.getByRole('button', { name: 'Save scenario' }).click()
  await ada.reload()
  await openTest()
  await dialog
    .getByRole('region', { name: 'Saved scenarios' })
    .getByRole('button', { name: 'Workspace member' })
    .click()
  await dialog.locator('.trial-verdict').getByText('Would run').waitFor()
})

test('a monthly automation in the Persian calendar leaves out its next month', async () => {
  const ada = await visit('about:blank', { person: 'ada', language: 'fa' })
  const schedule = { ...defaultAutomationSchedule('Asia/Tehran'), calendar: 'persian' } as const
  const trigger_json = { eventType: 'schedule.due', filtersJson: {}, schedule } as const
  const actions_json = [{ type: 'notify_people', params: { emailsText: 'ada@example.com' } }]
  await makeRule(ada, 'ada', 'گزارش ماه', { trigger_json, actions_json })
  await ada.goto('/Automations?tab=upcoming')
  const entry = ada.getByRole('listitem').filter({ has: ada.getByRole('heading', { name: 'گزارش ماه' }) })
  await entry.getByText('تاریخ‌های بعدی').click()
  const following = await entry.getByRole('listitem').first().innerText()
  await entry.getByRole('button', { name: 'عبور از نوبت بعدی' }).click()
  await entry.locator('strong').getByText(following).waitFor()
})
