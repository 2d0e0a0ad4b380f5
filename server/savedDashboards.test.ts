import { expect, test, vi } from 'vitest'
import type { RecordOf } from '#common/core/records.ts'
import type { WidgetQuery, WidgetResult } from '#common/dashboards/saved/widgetQuery.ts'
import account from '#server/account/feature.ts'
import chat from '#server/chat/feature.ts'
import dashboards from '#server/dashboards/saved/feature.ts'
import projects from '#server/projects/feature.ts'
import roles from '#server/roles/feature.ts'
import search from '#server/search/feature.ts'
import spaces from '#server/spaces/feature.ts'
import tasks from '#server/tasks/feature.ts'
import taskTypes from '#server/tasks/types/feature.ts'
import workspaces from '#server/workspaces/feature.ts'
import { named, openTestDoor } from '#tests/door.ts'
import { taskEdit } from '#tests/taskEdit.ts'

const { call } = await openTestDoor([
  account,
  chat,
  dashboards,
  projects,
  roles,
  search,
  spaces,
  tasks,
  taskTypes,
  workspaces,
])
const timeZone = 'Asia/Tehran'

test('a workspace begins with figures of its work, and everybody sees as much in them as they may open', async () => {
  vi.useFakeTimers({ toFake: ['Date'] }) // all are made in the same moment
  const { id } = await call('una', 'POST /workspaces', { name: 'Branch' })
  vi.useRealTimers()
  const own = { 'x-workspace-id': id }
  const widgets = await call('una', 'GET /entities/DashboardWidget', undefined, own)
  expect(widgets.map(({ title }: RecordOf<'DashboardWidget'>) => title)).toEqual([
    'Tasks by status',
    'Tasks by priority',
    'Tasks by person',
  ])

  for (const [list, is_private] of [
    ['open', false],
    ['closed', true],
  ] as const)
    await call('ada', 'POST /entities/List', { id: list, name: list, space_id: 'studio', is_private })
  for (const [at, list_id] of ['open', 'closed', 'closed'].entries())
    await call(
      'ada',
      `POST /tasks/paint-${at}/edits`,
      taskEdit({ title: 'Paint', list_id, due_date: '2026-05-01', priority: at ? null : 'normal' }, 'create'),
    )
  const count = async (person: string, query: Partial<WidgetQuery>) => {
    const query_json = { entity: 'TASK', metric: { type: 'COUNT' }, ...query }
    const answer = await call(person, 'POST /functions/runAnalytics', { query_json, timeZone })
    return (answer.data ?? answer) as WidgetResult
  }
  const byList = { groupBy: [{ field: 'list_id' }] }
  expect(await count('ada', byList)).toMatchObject({ value: 3, categories: ['closed', 'open'], series: [2, 1] })
  expect(await count('bea', byList)).toMatchObject({ value: 1, categories: ['open'], viewerScoped: true })
  expect(await count('ada', { groupBy: [{ field: 'priority' }] })).toMatchObject({ groupKeys: ['normal'], series: [3] })
  expect((await count('ada', { dateField: 'due_date', from: '2026-05-02' })).value).toBe(0)
  expect((await count('ada', { dateField: 'created_date', until: '2020-01-01' })).value).toBe(0)
  expect(await count('ada', { groupBy: [{ field: 'description' }] })).toBe('400 WRONG_INPUT')
})

test('members add widgets, each press once, and whoever added one takes it away', async () => {
  const query_json = { entity: 'TASK', metric: { type: 'COUNT' } }
  const widget = { dashboard_id: 'workspace~dashboard', type: 'METRIC', title: 'All tasks', query_json }
  const add = (person: string, key: string) => call(person, 'POST /functions/createWidget', widget, named(key))
  const [first, again] = [await add('bea', 'a'), await add('bea', 'a')]
  expect(again.data.widget.id).toBe(first.data.widget.id)
  const { id } = (await add('ada', 'b')).data.widget
  expect(await call('bea', `DELETE /entities/DashboardWidget/${id}`)).toBe('403 FORBIDDEN')
  expect(await call('ada', `DELETE /entities/DashboardWidget/${first.data.widget.id}`)).not.toMatch(/^4/)
  expect(await add('gil', 'c')).toBe('404 NOT_FOUND')
  expect(await call('gil', 'GET /entities/Dashboard')).toEqual([])
})

test('nobody makes a dashboard so full that it keeps others waiting, not even at once, and it can be emptied again', async () => {
  const query_json = { entity: 'TASK', metric: { type: 'COUNT' } }
  const widget = { dashboard_id: 'workspace~dashboard', type: 'METRIC', title: 'Another', query_json }
  const add = (person: string) => call(person, 'POST /entities/DashboardWidget', widget)
  const people = Array.from({ length: 120 }, (_, at) => (at % 2 ? 'ada' : 'bea'))
  expect(await Promise.all(people.map(add))).toContain('409 DASHBOARD_FULL')
  const widgets: RecordOf<'DashboardWidget'>[] = await call('ada', 'GET /entities/DashboardWidget?limit=500')
  expect(widgets).toHaveLength(100)
  expect(await call('ada', `DELETE /entities/DashboardWidget/${widgets[0]!.id}`)).toBe('')
})

test('without the CRM nobody reads its dashboards, nor finds them by name', async () => {
  const { dashboard } = (
    await call('ada', 'POST /functions/createDashboard', { name: 'Secret sales', source_type: 'CRM' }, named('crm'))
  ).data
  const query_json = { entity: 'TASK', metric: { type: 'COUNT' } }
  const widget = { dashboard_id: dashboard.id, type: 'METRIC', title: 'Deals of Linden', query_json }
  expect((await call('ada', 'POST /functions/createWidget', widget, named('deals'))).data.widget.id).toBeTruthy()
  const readAll = async (person: string) =>
    JSON.stringify(
      await Promise.all([
        call(person, 'POST /functions/universalSearch', { scope: 'account', query: 'secret' }),
        call(person, 'GET /entities/Dashboard'),
        call(person, 'GET /entities/DashboardWidget'),
      ]),
    )
  expect((await readAll('ada')).match(/Secret sales|Deals of Linden/g)).toHaveLength(3)
  expect(await readAll('bea')).not.toMatch(/Secret sales|Deals of Linden/)
  expect(await call('bea', 'POST /functions/createWidget', widget, named('mine'))).toBe('404 NOT_FOUND')
})
