import { expect, test } from 'vitest'
import { toDayKey } from '#common/core/days.ts'
import { ask, visit } from '#tests/journey.ts'
import { taskEdit } from '#tests/taskEdit.ts'
import { taskRow } from '#tests/taskList.ts'

test('a day is planned, a routine becomes one task of it, and without a connection nothing seems saved', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  for (const title of ['Tent', 'Stove'])
    await ask(ada, 'ada', `/tasks/${title}/edits`, taskEdit({ title, personal_list: true }, 'create'))
  await ada.goto('/MyTasks?tab=today-overdue')
  const planner = ada.getByRole('region', { name: 'Today planner' })
  const toggle = planner.getByRole('button', { name: 'Today planner' })
  await toggle.click()
  await planner.getByRole('button', { name: /Tent.*Plan today/ }).click()
  await planner.getByRole('button', { name: /Tent.*Remove/ }).waitFor()

  await planner.getByLabel('New routine').fill('Daily planning review')
  await ada.keyboard.press('Enter')
  await ada.getByText('Recurring routine created').waitFor()
  await planner.getByRole('img', { name: 'Has its task for today' }).waitFor()
  await ada.reload()
  await planner.getByText('1 planned').waitFor()
  await ada.getByRole('tab', { name: 'Personal' }).click()
  await taskRow(ada, 'Daily planning review').waitFor()
  const made = await ask(ada, 'ada', '/entities/Task/filter', { query: { title: 'Daily planning review' } })
  expect(made).toMatchObject([{ due_date: toDayKey(new Date()) }])

  await ada.getByRole('tab', { name: 'Today' }).click()
  await toggle.click()
  await ada.context().setOffline(true)
  await planner.getByRole('button', { name: /Stove.*Plan today/ }).click()
  await ada.getByText('Could not save today’s plan').waitFor()
  await planner.getByRole('button', { name: /Stove.*Plan today/ }).waitFor()
  await planner.getByText('1 planned').waitFor()
  await ada.context().setOffline(false)
})
