import { expect, test } from 'vitest'
import { ask, visit } from '#tests/journey.ts'
import { taskEdit } from '#tests/taskEdit.ts'

test('an amount for a task is shared by its hours, whichever month is shown, and people see only their own', async () => {
  const page = await visit('about:blank', { person: 'ada' })
  await page.clock.setFixedTime('2025-06-20T10:00:00Z')
  const { id: list_id } = await ask(page, 'ada', '/entities/List', { name: 'Sales', space_id: 'studio' })
  await ask(page, 'ada', '/tasks/offer/edits', taskEdit({ title: 'Offer', list_id }, 'create'))
  const work = (person: string, day: string, hours: number) =>
    ask(page, person, '/functions/addTimeEntry', {
      task_id: 'offer',
      start_at: `${day}T08:00:00Z`,
      end_at: `${day}T${String(8 + hours).padStart(2, '0')}:00:00Z`,
      is_billable: true,
      note: '',
    })
  await work('bea', '2025-05-20', 1)
  await work('ada', '2025-06-03', 2)

  await page.goto('/Timesheet')
  await page.getByRole('button', { name: 'Log time' }).click()
  const dialog = page.getByRole('dialog', { name: 'Log time' })
  await dialog.getByRole('button', { name: 'Task' }).click()
  await page.getByRole('option', { name: /^Offer .*Sales$/ }).click()
  await dialog.getByRole('button', { name: 'Log time' }).click()
  await page.getByText('3h 0m').first().waitFor()

  await page.getByRole('tab', { name: 'Detailed' }).click()
  await page.getByRole('button', { name: 'Pay for Offer' }).click()
  const pay = page.getByRole('dialog', { name: 'Pay for Offer' })
  await pay.getByRole('textbox', { name: 'Fixed amount' }).fill('1000')
  await pay.getByRole('combobox', { name: 'Currency' }).click()
  await page.getByRole('option', { name: 'EUR' }).click()
  await pay.getByRole('button', { name: 'Save' }).click()
  const earned = page.locator('.timesheet-figures')
  await earned.getByText('EUR 750').waitFor()
  await page.getByRole('button', { name: 'Previous period' }).click()
  await earned.getByText('EUR 250').waitFor()

  const bea = await visit('/Timesheet', { person: 'bea' })
  await bea.clock.setFixedTime('2025-05-25T10:00:00Z')
  await bea.reload()
  await bea.locator('.timesheet-figures').getByText('EUR 250').waitFor()
  expect(await bea.getByText('Needs pay').count()).toBe(0)
  await bea.getByRole('button', { name: 'Next period' }).click()
  await bea.getByText('No time logged in this period').waitFor()
})
