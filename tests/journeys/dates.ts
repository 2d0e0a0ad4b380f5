import type { Locator, Page } from 'playwright-core'
import { expect, test } from 'vitest'
import { toDayKey } from '#common/core/days.ts'
import { ask, visit } from '#tests/journey.ts'
import { taskEdit } from '#tests/taskEdit.ts'
import { taskRow } from '#tests/taskList.ts'

/** A list with these tasks. The ids of the tasks are their titles. */
async function makeList(page: Page, tasks: Record<string, object>) {
  const { id: list_id } = await ask(page, 'ada', '/entities/List', { name: 'Camping', space_id: 'studio' })
  for (const [title, fields] of Object.entries(tasks))
    await ask(page, 'ada', `/tasks/${title}/edits`, taskEdit({ title, list_id, ...fields }, 'create'))
  return list_id as string
}

/** A day of the next month. */
const nextMonth = (day: number) => toDayKey(new Date(new Date().getFullYear(), new Date().getMonth() + 1, day))

test('a task goes to another day in a calendar, and its list, its reminder and whoever has it open follow', async () => {
  const ada = await visit('about:blank', { person: 'ada' })
  const [before, after] = [nextMonth(11), nextMonth(20)]
  const list = await makeList(ada, { Tent: { start_date: before, due_date: before } })
  const tied = { task_id: 'Tent', source_type: 'task_date', source_id: 'Tent', title: 'Tent', anchor: 'due' }
  await ask(ada, 'bea', '/functions/createReminder', { ...tied, offset_hours: 0, timezone: 'UTC' })
  const scope = { workspace_id: 'workspace', scope_type: 'LIST', scope_id: list, config_json: {} }
  const { data } = await ask(ada, 'ada', '/functions/createView', { ...scope, type: 'CALENDAR', name: 'Dates' })

  const bea = await visit('/TaskPermalink?task_id=Tent', { person: 'bea' })
  await ada.goto(`/ViewPage?view_id=${data.view.id}`)
  await ada.getByRole('button', { name: 'Next month' }).click()
  const day = (date: string) => ada.getByRole('listitem').filter({ has: ada.locator(`time[datetime="${date}"]`) })
  const tent = ada.getByRole('link', { name: 'Tent' })
  await tent.dragTo(day(after))
  await day(after).getByRole('link', { name: 'Tent' }).waitFor()
  await bea.getByRole('button', { name: /^Due date.* 20/ }).waitFor()
  const reminders = () => ask(ada, 'bea', '/entities/Reminder/filter', { query: { task_id: 'Tent' } })
  await expect.poll(async () => JSON.stringify(await reminders())).toContain(`"remind_at":"${after}T09:00`)

  await tent.focus()
  for (const key of ['Space', 'ArrowUp', 'ArrowRight', 'Space']) await ada.keyboard.press(key)
  await day(nextMonth(14)).getByRole('link', { name: 'Tent' }).waitFor()
  await ada.goto(`/ListView?list_id=${list}`)
  await taskRow(ada, 'Tent').getByText(/ 14/).waitFor()
})

test('on a phone a finger takes a task to another day', async () => {
  const page = await visit('about:blank', { person: 'ada', width: 390 })
  const today = toDayKey(new Date())
  const [from, to] = today.endsWith('01') ? [today, `${today.slice(0, 8)}02`] : [today, `${today.slice(0, 8)}01`]
  const list = await makeList(page, { Rope: { due_date: from } })
  await page.goto(`/ListView?list_id=${list}`)
  await page.getByRole('button', { name: /^View:/ }).click()
  await page.getByRole('menuitemradio', { name: 'Calendar' }).click()
  const rope = page.getByRole('link', { name: 'Rope' })
  await rope.waitFor()

  const client = await page.context().newCDPSession(page)
  await client.send('Emulation.setTouchEmulationEnabled', { enabled: true })
  const pointIn = async (target: Locator) => {
    const { x, y, width, height } = (await target.boundingBox())!
    return [{ x: x + width / 2, y: y + height / 2 }]
  }
  await client.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: await pointIn(rope) })
  await page.locator('.month-task.is-held').waitFor()
  const touchPoints = await pointIn(page.locator(`[data-day="${to}"]`))
  await client.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints })
  await client.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  await rope.waitFor({ state: 'detached' })
  await page.locator(`[data-day="${to}"]`).click()
  await rope.waitFor()
})

test('Persians read a Gantt chart from the right, in their own months, and fold tasks by keyboard', async () => {
  const page = await visit('about:blank', { person: 'ada', language: 'fa' })
  const due_date = toDayKey(new Date())
  const list = await makeList(page, { Lamp: { due_date }, Bulb: { due_date, parent_task_id: 'Lamp' } })
  await page.goto(`/ListView?list_id=${list}`)
  await page.getByRole('button', { name: /^نما:/ }).click()
  await page.getByRole('menuitemradio', { name: 'گانت' }).click()
  const write = (options: Intl.DateTimeFormatOptions) => new Date().toLocaleDateString('fa-IR', options)
  await page.getByText(`${write({ month: 'long' })} ${write({ year: 'numeric' })}`, { exact: true }).waitFor()

  const bar = page.getByRole('button', { name: /^Lamp: / })
  const name = (await page.getByRole('button', { name: /^Lamp / }).boundingBox())!
  expect((await bar.boundingBox())!.x).toBeLessThan(name.x)
  const bulb = page.getByRole('button', { name: /^Bulb: / })
  const family = page.getByRole('button', { name: 'زیرتسک‌ها · Lamp' })
  await family.focus()
  await page.keyboard.press('ArrowRight')
  await bulb.waitFor({ state: 'detached' })
  await page.keyboard.press('ArrowLeft')
  await bulb.waitFor()

  await page.getByRole('tab', { name: 'هفته' }).click()
  await expect.poll(() => page.locator('.gantt-days').innerText()).toMatch(/^شنبه/)
})
