import { expect, onTestFinished, test } from 'vitest'
import { openServer } from '#tests/app.ts'
import { ask, visit } from '#tests/journey.ts'
import { taskEdit } from '#tests/taskEdit.ts'

test('somebody plans their daily briefing, follows it to a task, and has a memory put right and forgotten', async () => {
  const server = await openServer({ PREVIEW_ACCOUNTS: 'ada@example.com' })
  onTestFinished(() => server.stop())
  const ada = await visit('about:blank', { person: 'ada' }, server)
  const { id: list_id } = await ask(ada, 'ada', '/entities/List', { name: 'Beds', space_id: 'studio' })
  const fields = { title: 'Dig', list_id, due_date: '2026-01-02', assignee_emails: ['ada@example.com'] }
  await ask(ada, 'ada', '/tasks/dig/edits', taskEdit(fields, 'create'))
  const learned = { content: 'Ada gardens on Mondays', category: 'preference' }
  await ask(ada, 'ada', '/entities/AssistantMemory', learned)

  await ada.goto('/Settings?section=assistant')
  const open = ada.getByRole('button', { name: 'Open Orlek controls' })
  await open.click()
  const dialog = ada.getByRole('dialog', { name: 'Orlek controls' })
  await dialog.getByText('No meetings have been assigned to Orlek yet.').waitFor()
  await dialog.getByRole('tab', { name: 'Daily briefing' }).click()
  await dialog.getByRole('checkbox', { name: /^Deliver a daily briefing/ }).check()
  await dialog.getByLabel('Briefing time').fill('07:30')
  await dialog.getByRole('button', { name: 'Save schedule' }).click()
  await dialog.getByText('Saved.').waitFor()
  await dialog.getByText(/^Next briefing: .*07:30$/).waitFor()

  await dialog.getByRole('tab', { name: 'Permissions and memory' }).click()
  await dialog.getByRole('button', { name: 'Review and edit memory' }).click()
  await dialog.getByLabel('Memory content').fill('Ada gardens on Fridays')
  await dialog.getByRole('button', { name: 'Save memory' }).click()
  await expect.poll(() => dialog.getByRole('button', { name: 'Save memory' }).isDisabled()).toBe(true)
  await dialog.getByRole('checkbox', { name: /^Limit Orlek/ }).check()
  await dialog.getByRole('checkbox', { name: 'Studio' }).check()
  const action = (name: string) => dialog.getByRole('checkbox', { name })
  await action('Automations').uncheck()
  const elsewhere = { workspace_id: 'workspace', settings: { blockedActions: ['messages'] } }
  await ask(ada, 'ada', '/functions/updateAssistantPreferences', elsewhere)
  await expect.poll(() => action('Messages').isChecked()).toBe(false)
  await dialog.getByRole('button', { name: 'Save AI permissions' }).click()
  await dialog.getByText('AI permissions saved.').waitFor()

  await ada.reload()
  await open.click()
  await dialog.getByRole('tab', { name: 'Permissions and memory' }).click()
  await expect.poll(() => dialog.getByRole('checkbox', { name: 'Studio' }).isChecked()).toBe(true)
  for (const name of ['Automations', 'Messages']) expect(await action(name).isChecked()).toBe(false)
  await dialog.getByRole('button', { name: 'Review and edit memory' }).click()
  expect(await dialog.getByLabel('Memory content').inputValue()).toBe('Ada gardens on Fridays')
  await dialog.getByRole('button', { name: 'Forget' }).click()
  await dialog.getByText('No stored memories.').waitFor()

  await dialog.getByRole('tab', { name: 'Daily briefing' }).click()
  await dialog.getByRole('button', { name: 'Prepare today’s briefing' }).click()
  await dialog.getByRole('link', { name: 'Dig' }).click()
  await ada.getByRole('dialog', { name: 'Dig' }).waitFor()
})
