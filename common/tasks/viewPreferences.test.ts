import { expect, test } from 'vitest'
import {
  DEFAULT_VISIBLE_TASK_FIELDS,
  mergeViewPreferences,
  normalizeViewPreferences,
  normalizeVisibleTaskFields,
  resolveVisibleTaskFields,
  sortByStoredOrder,
} from '#common/tasks/viewPreferences.ts'

test.each([
  ['what is no column is left out', ['status', 'name', 'colour', 'custom:a.b', 'status'], ['name', 'status']],
  ['the name is always there', [], ['name']],
  ['nobody has chosen yet', undefined, DEFAULT_VISIBLE_TASK_FIELDS],
])('columns: %s', (_, chosen, shown) => {
  expect(normalizeVisibleTaskFields(chosen)).toEqual(shown)
})

test('a column goes with its custom field', () => {
  const size = { id: 'custom:size', en: 'Size', fa: 'Size', tr: 'Size' }
  expect(resolveVisibleTaskFields(['custom:size', 'custom:gone', 'tags'], [size])).toEqual([
    'name',
    'custom:size',
    'tags',
  ])
})

test('what makes no sense counts as not chosen, and what another version has stored stays', () => {
  const stored = {
    groupBy: ' None ',
    sortField: 'colour',
    sortDirection: 1,
    statusFilters: 'done',
    viewType: 'Board',
    density: 2,
  }
  expect(normalizeViewPreferences(stored)).toMatchObject({
    groupBy: 'none',
    sortField: 'created',
    sortDirection: 'desc',
    statusFilters: ['done'],
    showSubtasks: true,
    viewType: 'board',
    density: 2,
  })
  expect(normalizeViewPreferences(null)).toMatchObject({ groupBy: 'status', updatedAt: 0 })
})

test('of each place the newer view counts, and of all places those that were changed last are kept', () => {
  const device = { a: { updatedAt: 2, from: 'device' }, b: { updatedAt: 1, from: 'device' }, c: 'nothing' }
  const server = { a: { updatedAt: 2, from: 'server' }, b: { updatedAt: 3, from: 'server' }, d: {} }
  expect(mergeViewPreferences(device, server)).toEqual({ a: device.a, b: server.b, d: {} })

  const many = Object.fromEntries(Array.from({ length: 300 }, (_, at) => [`list:${at}`, { updatedAt: at }]))
  const kept = Object.keys(mergeViewPreferences(many, null))
  expect(kept).toHaveLength(250)
  expect(kept).toContain('list:299')
})

test('what somebody has put in an order comes first, and the rest stays as it was', () => {
  const { statusOrder } = normalizeViewPreferences({ statusOrder: ['done', ' ', 7, 'review', 'done', 'gone'] })
  expect(statusOrder).toEqual(['done', 'review', 'gone'])
  expect(sortByStoredOrder(['todo', 'review', 'active', 'done'], statusOrder, key => key)).toEqual([
    'done',
    'review',
    'todo',
    'active',
  ])
})
