import { expect, test } from 'vitest'
import type { Records } from '#common/core/records.ts'
import { isRoutineDueOn } from '#common/tasks/planner/isRoutineDueOn.ts'

const days = ['2026-03-08', '2026-03-09', '2026-03-10', '2026-03-11', '2026-03-12', '2026-03-13', '2026-03-14']

test.each<[string, Partial<Records['PersonalRoutine']>, number[]]>([
  ['daily', { cadence: 'daily' }, [0, 1, 2, 3, 4, 5, 6]],
  ['on workdays', { cadence: 'weekdays' }, [1, 2, 3, 4, 5]],
  ['on Sundays', { cadence: 'weekly', weekday: 0 }, [0]],
  ['weekly, on no special day', { cadence: 'weekly' }, [1]],
  ['on chosen days', { cadence: 'custom', weekdays: [6, 2] }, [2, 6]],
  ['on days that nobody has chosen', { cadence: 'custom' }, []],
  ['stopped', { cadence: 'daily', active: false }, []],
])('a routine that is %s is due on these weekdays', (_, routine, expected) => {
  const due = days.filter(day => isRoutineDueOn({ cadence: 'daily', active: true, ...routine }, day))
  expect(due.map(day => days.indexOf(day))).toEqual(expected)
})
