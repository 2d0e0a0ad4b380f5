/*
 * Checks how counted groups of tasks become the rows of a chart: gaps between months, statuses
 * merged by name, the row for the rest, and rates in percent. It also checks which values pass as
 * a chart that somebody has built.
 */
import { expect, test } from 'vitest'
import {
  completionText,
  groupTaskChartRows,
  isCustomChartSpec,
  type TaskChartGroup,
} from '#common/dashboards/figures/dashboardTaskChart.ts'

const options = {
  language: 'en',
  measure: 'all',
  statusName: (status: string) => status.toLowerCase(),
  other: 'Other',
  unlisted: 'Unassigned',
} as const
const groups = (counts: Record<string, number>): TaskChartGroup[] =>
  Object.entries(counts).map(([key, count]) => ({ key, count, completed: 0 }))

// A gap gets a zero row only for its first and last month: from January to July these are February
// and June. A gap of one month gets one row, and months given out of order are sorted first.
test.each([
  [{ '2025-01': 2, '2025-04': 1 }, ['Jan 2025 2', 'Feb 2025 0', 'Mar 2025 0', 'Apr 2025 1']],
  [{ '2025-07': 1, '2025-01': 2 }, ['Jan 2025 2', 'Feb 2025 0', 'Jun 2025 0', 'Jul 2025 1']],
  [{ '2024-12': 1, '2025-02': 1 }, ['Dec 2024 1', 'Jan 2025 0', 'Feb 2025 1']],
])('months without tasks show as a gap: %j', (counts, expected) => {
  const rows = groupTaskChartRows(groups(counts), { ...options, group: 'month' })
  expect(rows.map(({ name, value }) => `${name} ${value}`)).toEqual(expected)
})

test('statuses of one name are one row, and the ninth and all after it are the rest', () => {
  // `i` and `I` share a lowercase name, so 4 + 5 = 9 puts them first. That leaves nine names for
  // eight rows: seven stay, and `b` and `a` become the rest, 2 + 1 = 3.
  const counts = { a: 1, b: 2, c: 3, d: 4, e: 5, f: 6, g: 7, h: 8, i: 4, I: 5 }
  const rows = groupTaskChartRows(groups(counts), { ...options, group: 'status' })
  expect(rows.map(({ name, value }) => `${name} ${value}`).join()).toBe('i 9,h 8,g 7,f 6,e 5,d 4,c 3,Other 3')
  expect([rows[0]!.keys, rows[7]!.keys]).toEqual([
    ['i', 'I'],
    ['b', 'a'],
  ])
})

test('how much is done is said in percent, and of nothing there is nothing to say', () => {
  // February is filled in with no tasks, so its rate is null and shows as a dash, not as 0%.
  const months = [
    { key: '2025-01', count: 3, completed: 1 },
    { key: '2025-03', count: 1, completed: 1 },
  ]
  const rows = groupTaskChartRows(months, { ...options, group: 'month', measure: 'completion-rate' })
  expect(rows.map(row => completionText(row, 'en'))).toEqual(['33% (1 / 3)', '—', '100% (1 / 1)'])
})

// An empty name is accepted, a missing one is not.
test.each([
  [{ id: 'custom-1', name: '', measure: 'all', group: 'status' }, true],
  [{ id: 'status-mix', name: '', measure: 'all', group: 'status' }, false],
  [{ id: 'custom-1', name: '', measure: 'deals', group: 'status' }, false],
  [{ id: 'custom-1', measure: 'all', group: 'status' }, false],
])('%j is a chart that somebody has built: %s', (spec, is) => expect(isCustomChartSpec(spec)).toBe(is))
