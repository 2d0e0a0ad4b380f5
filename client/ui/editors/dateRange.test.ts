import { expect, test } from 'vitest'
import { planDateRangePick, type RangeField } from '#client/ui/editors/dateRange.ts'

const range = { start_date: '2024-05-10', due_date: '2024-05-20' }

test.each<[RangeField, string, object]>([
  ['due_date', '2024-05-15', { due_date: '2024-05-15' }],
  ['due_date', '2024-05-05', { start_date: '2024-05-05' }],
  ['start_date', '2024-05-12', { start_date: '2024-05-12' }],
  ['start_date', '2024-05-25', { start_date: '2024-05-25', due_date: null }],
])('%s on %s', (field, day, patch) => {
  expect(planDateRangePick(field, day, range)).toEqual(patch)
})
