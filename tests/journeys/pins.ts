import { join } from 'node:path'
import type { Page } from 'playwright-core'
import { expect, onTestFinished, test } from 'vitest'
import { openDatabase } from '#server/core/database/database.ts'
import { startPostgres } from '#server/core/database/postgres.ts'
import { startServer } from '#tests/app.ts'
import { ask, makeFolder, visit } from '#tests/journey.ts'
import { readMail } from '#tests/mails.ts'
import { taskEdit } from '#tests/taskEdit.ts'

async function addTasks(page: Page, list: { name: string; is_private?: boolean }, count: number) {
  const { id: list_id } = await ask(page, 'ada', '/entities/List', { space_id: 'studio', ...list })
  for (let at = 0; at < count; at++) {
    const task = { title: `${list.name} ${at}`, list_id, due_date: '2020-01-01' }
    await ask(page, 'ada', `/tasks/${list_id}-${at}/edits`, taskEdit(task, 'create'))
  }
  return list_id as string
}

/** Chooses the simple view for somebody. */
async function simplify(page: Page, person: string) {
  const headers = { authorization: `Bearer ${person}` }
  const { simple_view } = await (await page.request.get('/api/auth/user', { headers })).json()
  const data = { revision: simple_view?.mode?.revision ?? 0, value: true }
  await page.request.put('/api/auth/simple-view/mode', { headers, data })
}

const tile = (page: Page, name: string) => page.getByRole('region', { name, exact: true })

test('somebody pins a chart and a report to a page of their own, and opens both in full from there', async () => {
  const page = await visit('about:blank', { person: 'ada' })
  await addTasks(page, { name: 'Quay' }, 2)
  await simplify(page, 'ada')
  await page.goto('/SimpleDashboard')
  await page.getByRole('button', { name: 'New page' }).click()
  await page.getByRole('dialog').getByLabel('Name').fill('Monday')
  await page.getByRole('dialog').getByText('Blank page').click()
  await page.getByRole('dialog').getByRole('button', { name: 'New page' }).click()
  await page.getByText('Monday').first().waitFor()

  async function pin(page: Page, name: string) {
    const dialog = page.getByRole('dialog', { name: 'Pin' })
    await dialog.getByLabel('Name').fill(name)
    await dialog.getByRole('combobox', { name: 'Page' }).click()
    await page.getByRole('option', { name: 'Monday' }).click()
    await dialog.getByRole('button', { name: 'Pin' }).click()
    await dialog.waitFor({ state: 'detached' })
  }
  // Each on another device: one that is left in the very moment of saving still knows the pages as they were before.
  const charts = await visit('/Dashboards', { person: 'ada' })
  await charts.getByRole('button', { name: 'View: Widgets' }).click()
  await tile(charts, 'Status').hover()
  await tile(charts, 'Status').getByRole('button', { name: 'Pin Status' }).click()
  await pin(charts, 'Where we stand')
  const reports = await visit('/Reports?status=overdue', { person: 'ada' })
  await reports.getByRole('button', { name: 'Pin', exact: true }).click()
  await pin(reports, 'Late work')

  await page.goto('/SimpleDashboard')
  await tile(page, 'Late work').getByText('Quay 1').waitFor()
  await tile(page, 'Where we stand').getByRole('link', { name: 'Open Where we stand' }).click()
  await page.getByRole('heading', { name: 'Work reports' }).waitFor()
  await page.goBack()
  await tile(page, 'Late work').getByRole('link', { name: 'Open Late work' }).click()
  await page.getByRole('combobox', { name: 'Show' }).getByText('Overdue tasks').waitFor()
  await page.getByRole('link', { name: 'Quay 1' }).waitFor()
})

test('whoever loses a list has it in none of their figures any more', async () => {
  const bea = await visit('about:blank', { person: 'bea' })
  const list = await addTasks(bea, { name: 'Lock' }, 3)
  await simplify(bea, 'bea')
  const count = { entity: 'TASK', metric: { type: 'COUNT' }, groupBy: [{ field: 'list_id' }] }
  const shared = { dashboard_id: 'workspace~dashboard', type: 'TABLE', title: 'Where it lies', query_json: count }
  const { id: widgetId } = await ask(bea, 'bea', '/entities/DashboardWidget', shared)
  const widgets = [
    {
      id: 'pin-a',
      title: 'Plan',
      report: { focus: 'planning', planning: `p_view=gantt&p_location=list:${list}` },
      width: 2,
      height: 3,
    },
    {
      id: 'pin-b',
      title: 'Where it lies',
      savedWidget: { app: 'home', dashboardId: shared.dashboard_id, widgetId },
      width: 1,
      height: 3,
    },
  ]
  const saved = await bea.request.put('/api/auth/simple-view/dashboard-workspace', {
    headers: { authorization: 'Bearer bea' },
    data: { revision: 0, value: { pages: [{ id: 'home', title: '', hidden: false, widgets }] } },
  })
  expect(saved.status()).toBe(200)
  await bea.goto('/SimpleDashboard')
  await tile(bea, 'Plan').getByText('Lock 0').waitFor()
  await tile(bea, 'Where it lies').getByRole('button', { name: /Lock/ }).waitFor()

  await bea.request.patch(`/api/entities/List/${list}`, {
    headers: { authorization: 'Bearer ada', 'x-workspace-id': 'workspace' },
    data: { is_private: true },
  })
  await tile(bea, 'Where it lies').getByRole('button', { name: /Lock/ }).waitFor({ state: 'detached' })
  await tile(bea, 'Plan').getByText('Lock 0').waitFor({ state: 'detached' })
})

test('somebody has their figures mailed to a colleague, who wants no more of them one day', async () => {
  const { url: DATABASE_URL, stop } = await startPostgres(join(makeFolder(), 'database'))
  onTestFinished(stop)
  const DATA_DIR = makeFolder()
  const server = await startServer({ DATABASE_URL, DATA_DIR })
  onTestFinished(() => server.stop())
  const database = await openDatabase('', DATABASE_URL)
  onTestFinished(database.close)
  const ada = await visit('about:blank', { person: 'ada' }, server)
  await addTasks(ada, { name: 'Ramp' }, 3)
  await ada.goto('/Dashboards')
  const late = tile(ada, 'At a glance').getByRole('link', { name: /Overdue/ })
  const count = Number((await late.innerText()).replace(/\D/g, ''))
  expect(count).toBeGreaterThanOrEqual(3)
  await ada.getByRole('button', { name: 'Dashboard operations' }).click()
  await ada.getByRole('button', { name: 'Schedule a delivery' }).click()
  const dialog = ada.getByRole('dialog')
  await dialog.getByLabel('Recipients').fill('cem@example.com')
  await dialog.getByRole('combobox', { name: 'Frequency' }).click()
  await ada.getByRole('option', { name: 'Daily' }).click()
  await dialog.getByLabel('Hour').fill(String((new Date().getHours() + 1) % 24))
  await dialog.getByRole('button', { name: 'Schedule' }).click()
  await ada.getByText('Daily · cem@example.com').waitFor()

  await database.query(`update job set due = now() where name = 'deliverFigures'`)
  const { text, token } = await readMail(DATA_DIR, 'cem@example.com')
  expect(text).toContain(`Overdue: ${count}`)

  const cem = await visit(`/EndFigures?token=${token}`, {}, server)
  await cem.getByRole('button', { name: 'No more of these emails' }).click()
  await cem.getByText('cem@example.com gets no more of them.').waitFor()
  await ada.getByText('No report deliveries yet.').waitFor()
})
