import { expect, test } from 'vitest'
import { readOwnAccount } from '#server/core/accounts/readOwnAccount.ts'
import { readSettings } from '#server/core/settings.ts'
import dashboards from '#server/dashboards/feature.ts'
import { openTestDoor } from '#tests/door.ts'

const { call, database } = await openTestDoor([dashboards])
const put = (person: string, scope: string, change: object) =>
  call(person, `PUT /auth/simple-view/${encodeURIComponent(scope)}`, change)
const records = async (person: string) => {
  const found: { scope: string; revision: number }[] = await call(person, 'GET /entities/SimpleView?sort=scope')
  return found.flatMap(({ scope, revision }) => (/^(mode|intro)/.test(scope) ? [] : `${scope} ${revision}`))
}

test('a page and the charts on it are stored together, or not at all', async () => {
  const chart = { id: 'pin-1', chart: { source: 'tasks' } }
  const page = { value: { pages: [{ id: 'home', widgets: [chart] }] }, sources: [{ revision: 0, value: chart }] }
  expect(await put('ada', 'dashboard-studio', { revision: 0, ...page })).toMatchObject({ revision: 1 })
  expect(await records('ada')).toEqual(['dashboard-studio 1', 'saved-chart-studio:pin-1 1'])
  expect(await put('ada', 'dashboard-studio', { revision: 1, ...page })).toBe('409 STALE') // the chart was changed elsewhere
  expect(await put('ada', 'dashboard-studio', { revision: 0, value: {} })).toBe('409 STALE')
  expect(await records('ada')).toEqual(['dashboard-studio 1', 'saved-chart-studio:pin-1 1'])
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
})
