import { expect, test } from 'vitest'
import { joinByDay } from '#client/tasks/my-tasks/joinByDay.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Tasks by their days, such as "21 22 -", of which more may follow. */
const read = (days: string, hasMore = false) => ({
  hasMore,
  records: days
    .split(' ')
    .map(day => ({ id: day, due_date: day === '-' ? null : `2026-12-${day}` }) as RecordOf<'Task'>),
})

test.each([
  ['both to their ends', [read('21 24 -'), read('22 24')], '21 24 - 22', undefined],
  ['one until a day', [read('21 22 25 -'), read('20 23', true)], '21 22 20 23', '2026-12-23'],
  ['both until a day', [read('21 22', true), read('20 23', true)], '21 22 20', '2026-12-22'],
  ['one on among those without a day', [read('21 -', true), read('20 23')], '21 - 20 23', undefined],
])('two lists that are read %s show what cannot change any more', (_, lists, shown, lastDay) => {
  const joined = joinByDay(lists)
  expect([joined.tasks.map(({ id }) => id).join(' '), joined.lastDay]).toEqual([shown, lastDay])
})
