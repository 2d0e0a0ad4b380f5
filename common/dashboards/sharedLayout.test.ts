import { expect, test } from 'vitest'
import {
  parseSimpleDashboardLayout,
  serializeSimpleDashboardLayout,
  type SharedLayoutTitles,
} from '#common/dashboards/sharedLayout.ts'
import type { SimpleWidgetItem } from '#common/dashboards/simple/widgets.ts'

type Access = Parameters<typeof serializeSimpleDashboardLayout>[1]

const accessTo = (...apps: string[]) =>
  ({
    workspace: { id: 'studio' },
    isAppVisible: () => true,
    canAccessApp: (app: string) => apps.includes(app),
  }) as unknown as Access
const member = accessTo('home', 'calendar')

const titles = {
  sharedCharts: { workload: 'Workload' },
  sharedPlanning: { health: 'Health' },
  openWork: 'Open work',
  overdue: 'Overdue',
} as SharedLayoutTitles

const read = (entries: unknown, access = member, email = 'bea@example.com') =>
  parseSimpleDashboardLayout(JSON.stringify(entries), access, email, titles)

test('a page that somebody hands on shows others the same widgets, about their own work', () => {
  const about = { kind: 'member', member_email: 'ada@example.com', scope_id: 'ada@example.com' }
  const size = { width: 2, height: 1 }
  const page: SimpleWidgetItem[] = [
    { id: 'calendar', ...size, mobile: { width: 1, height: 2 } },
    { id: 'pin-1', title: 'How busy Ada is', chart: 'workload', ...size },
    { id: 'pin-2', report: { ...about, focus: 'planning', planning: 'p_from=2026-01-01&p_view=health' }, ...size },
    { id: 'pin-3', report: { ...about, focus: 'tasks', status: 'overdue' }, ...size },
    { id: 'pin-4', chart: 'workload', project: 'secret', ...size },
    { id: 'pin-5', report: { kind: 'team' }, ...size },
  ]
  const text = serializeSimpleDashboardLayout(page, member)
  expect(JSON.parse(text)).toEqual([
    ['widget', 'calendar', 2, 1, 1, 2],
    ['chart', 'workload', 2, 1, 0, 0],
    ['planning', 'health', 2, 1, 0, 0],
    ['work', 'overdue', 2, 1, 0, 0],
  ])
  const own = { member_email: 'bea@example.com', scope_id: 'bea@example.com', relation: 'assigned' }
  expect(parseSimpleDashboardLayout(text, member, 'bea@example.com', titles)).toMatchObject([
    page[0]!,
    { title: 'Workload', chart: 'workload', ...size, mobile: undefined },
    { title: 'Health', report: { ...own, focus: 'planning', status: 'all', planning: 'p_view=health' }, ...size },
    { title: 'Overdue', report: { ...own, focus: 'tasks', status: 'overdue' }, ...size },
  ])
  expect(serializeSimpleDashboardLayout(page.slice(4), member)).toBe('[]')
})

const clock = ['widget', 'clock', 1, 1, 0, 0]
const work = ['work', 'open', 1, 1, 0, 0]

test.each<[what: string, entries: unknown, count: number]>([
  ['two of a kind', [work, ['work', 'open', 3, 3, 0, 0]], 1],
  ['half a size for phones', [['widget', 'clock', 1, 1, 2, 0], work], 1],
  ['a widget that is too wide', [['widget', 'clock', 4, 1, 0, 0]], 0],
  ['a widget of an app that is closed', [['widget', 'vault', 1, 1, 0, 0]], 0],
  ['what nobody knows', [['work', 'constructor', 1, 1, 0, 0], ['report', 'open', 1, 1, 0, 0], null, 7], 0],
  ['more than a page holds', Array.from({ length: 49 }, () => clock), 0],
  ['no list', { 0: clock }, 0],
  ['a text without end', [...Array.from({ length: 40 }, () => ['widget', 'x'.repeat(90), 1, 1, 0, 0]), clock], 0],
])('of %s, so many widgets come', (_, entries, count) => expect(read(entries)).toHaveLength(count))

test('without tasks, or without an address, only widgets of applications come', () => {
  expect(read([clock, work], accessTo())).toMatchObject([{ id: 'clock' }])
  expect(read([clock, work], member, '')).toMatchObject([{ id: 'clock' }])
  expect(parseSimpleDashboardLayout('[', member, 'bea@example.com', titles)).toEqual([])
})
