import { expect, test } from 'vitest'
import { MOST_PAGES } from '#common/dashboards/simple/limits.ts'
import { MOST_WIDGETS } from '#common/dashboards/simple/widgets.ts'
import { readOwnAccount } from '#server/core/accounts/readOwnAccount.ts'
import type { Feature } from '#server/core/feature.ts'
import { readSettings } from '#server/core/settings.ts'
import { openTestDoor } from '#tests/door.ts'

const features = import.meta.glob<Feature>('/server/{dashboards/simple,workspaces}/feature.ts', {
  import: 'default',
  eager: true,
})
const { call, database } = await openTestDoor(Object.values(features))
const put = (person: string, scope: string, change: object) =>
  call(person, `PUT /auth/simple-view/${encodeURIComponent(scope)}`, change)
const records = async (person: string) => {
  const found: { scope: string; revision: number }[] = await call(person, 'GET /entities/SimpleView?sort=scope')
  return found.flatMap(({ scope, revision }) => (/^(mode|intro)/.test(scope) ? [] : `${scope} ${revision}`))
}

const widget = { id: 'tasks', width: 2, height: 2 }
const home = { id: 'home', title: '', hidden: false, widgets: [widget] }

test('a page and the charts on it are stored together, or not at all', async () => {
  const chart = { ...widget, id: 'pin-1', chart: { source: 'forms' } }
  const pages = [{ ...home, widgets: [chart] }]
  const page = { value: { pages }, sources: [{ revision: 0, value: chart }] }
  expect(await put('ada', 'dashboard-workspace', { revision: 0, ...page })).toMatchObject({ revision: 1 })
  const stored = ['dashboard-workspace 1', 'saved-chart-workspace:pin-1 1']
  expect(await records('ada')).toEqual(stored)
  // The answer was lost, and the browser tries again.
  expect(await put('ada', 'dashboard-workspace', { revision: 0, ...page })).toMatchObject({ revision: 1 })
  const other = { ...page, sources: [{ revision: 0, value: { ...chart, title: 'Older' } }] }
  expect(await put('ada', 'dashboard-workspace', { revision: 1, ...other })).toBe('409 STALE') // the chart was changed elsewhere
  expect(await put('ada', 'dashboard-workspace', { revision: 0, value: { pages: [home] } })).toBe('409 STALE')
  expect(await records('ada')).toEqual(stored)
  expect(await records('bea')).toEqual([])
})

test('a choice is the person’s own, goes with their account, and other texts are no scopes', async () => {
  const introduction = { revision: 1, value: true }
  expect(await put('bea', 'mode', { revision: 1, value: true, introduction })).toMatchObject({
    value: true,
    introduction: { revision: 2 },
  })
  const chosen = async (person: string) =>
    (await readOwnAccount(database, person, readSettings({}))).simple_view?.mode?.value
  expect([await chosen('bea'), await chosen('ada')]).toEqual([true, false])
  expect(await put('bea', 'mode', { revision: 1, value: false })).toBe('409 STALE')
  expect(await put('ada', 'else', { revision: 0, value: true })).toBe('400 WRONG_INPUT')
  expect(await put('una', 'dashboard-workspace', { revision: 0, value: { pages: [home] } })).toBe('404 NOT_FOUND')
})

const page = (id: string, more = {}) => ({ id, title: id, hidden: false, widgets: [], ...more })
const many = (most: number) => Array.from({ length: most }, (_, index) => String(index))

test.each<[what: string, pages: unknown]>([
  ['none at all', []],
  ['another page before the overview', [page('garden'), home]],
  ['a page without a name', [home, page('garden', { title: ' ' })]],
  ['two with the same id', [home, page('garden'), page('garden')]],
  ['too many', [home, ...many(MOST_PAGES).map(id => page(id))]],
  ['too many widgets', [{ ...home, widgets: many(MOST_WIDGETS + 1).map(id => ({ ...widget, id })) }]],
  ['a widget that is too wide', [{ ...home, widgets: [{ ...widget, width: 4 }] }]],
  ['a clock for no place', [{ ...home, widgets: [{ ...widget, clocks: [{ zone: 'Nowhere', face: 'analog' }] }] }]],
  ['a report without end', [{ ...home, widgets: [{ ...widget, report: { search: 'x'.repeat(5000) } }] }]],
])('as pages, %s are refused', async (_, pages) => {
  expect(await put('gil', 'dashboard-workspace', { revision: 0, value: { pages } })).toBe('400 WRONG_INPUT')
})
