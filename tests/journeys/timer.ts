import type { Route } from 'playwright-core'
import { expect, test } from 'vitest'
import { ask, visit } from '#tests/journey.ts'
import { taskEdit } from '#tests/taskEdit.ts'
import { taskRow } from '#tests/taskList.ts'

test('a timer runs on in every tab until it is stopped, and time counts for whoever has worked', async () => {
  const page = await visit('about:blank', { person: 'bea' })
  const { id: list_id } = await ask(page, 'ada', '/entities/List', { name: 'Camping', space_id: 'studio' })
  await ask(page, 'ada', '/tasks/tent/edits', taskEdit({ title: 'Tent', list_id }, 'create'))
  await page.goto(`/ListView?list_id=${list_id}`)
  await taskRow(page, 'Tent').click({ button: 'right', position: { x: 200, y: 10 } })
  await page.getByRole('menuitem', { name: 'Start timer' }).click()
  const timer = page.getByRole('complementary', { name: 'Timesheet' })
  const seconds = timer.getByText(/^00:0\d:(0[2-9]|[1-5]\d)$/)
  await seconds.waitFor()
  await page.reload()
  await seconds.waitFor()
  await ask(page, 'ada', '/tasks/tent/edits', taskEdit({ title: 'Big tent' }))
  await timer.getByText('Big tent').waitFor()

  const opened = page.waitForEvent('popup')
  await page.evaluate(() => window.open('/Home'))
  const tab = await opened
  await tab.getByRole('button', { name: 'Stop timer' }).click()
  await timer.waitFor({ state: 'detached' })

  await tab.close()
  await page.goto('/TaskPermalink?task_id=tent')
  const task = page.getByRole('dialog', { name: 'Tent' })
  await task.getByRole('button', { name: 'Log time' }).click()
  const dialog = page.getByRole('dialog', { name: 'Log time' })
  await dialog.getByRole('textbox', { name: 'Time worked Hours' }).fill('1')
  await dialog.getByRole('textbox', { name: 'Time worked Minutes' }).fill('30')
  const loseAnswer = async (route: Route) => {
    await route.fetch()
    await route.abort()
  }
  await page.route('**/addTimeEntry', loseAnswer, { times: 1 })
  await dialog.getByRole('button', { name: 'Log time' }).click()
  await dialog.getByRole('button', { name: 'Check original request' }).click()
  await task.getByRole('button', { name: '1 hr 30 min' }).waitFor()

  const report = { kind: 'default', relation: 'assigned', include_subtasks: true, timeZone: 'UTC' }
  const query = { view: 'time', group: 'person' }
  const { data } = await ask(page, 'ada', '/functions/getPlanningReport', { ...report, query })
  expect(data.groups).toMatchObject([{ key: 'bea@example.com' }])
  expect(data.groups[0].seconds).toBeGreaterThan(5400)
})
