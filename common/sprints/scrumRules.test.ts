/*
 * Pins down the sprint rules with fixed days: calendar arithmetic first, then settings, overlaps
 * and done statuses, and last how the dates of a task follow its sprint. The rules are called
 * directly on plain objects. The sprints and tasks declared halfway serve several tests, which
 * works because the rules return new objects and leave their input as it was.
 */
import { expect, test } from 'vitest'
import type { SprintCadence } from '#common/sprints/records.ts'
import {
  addDays,
  applySprintToDraft,
  calendarDayEnd,
  checkSprintDates,
  currentScrumEvents,
  eligibleSprintsForTask,
  followSprint,
  monthBoundary,
  normalizeConfig,
  overlaps,
  sprintEnd,
  taskDone,
  taskSprintDates,
  todayInZone,
  validDate,
} from '#common/sprints/scrumRules.ts'
import { statusKey } from '#common/tasks/statusVocabulary.ts'

test('days of the calendar', () => {
  // 29 February 2025 fails whether the engine rejects it or rolls it into March, as the parsed
  // date has to print the same day again.
  expect(['2025-02-29', '2025-13-01', '25-01-01', '', null].map(validDate)).toEqual(Array(5).fill(false))
  // Only the first ten characters count, so a full timestamp passes as its day.
  expect(['2024-02-29', '2025-01-06T10:00:00Z'].map(validDate)).toEqual([true, true])
  expect(addDays('2025-03-30', 1)).toBe('2025-03-31')
  expect(() => addDays('soon', 1)).toThrow('Choose a valid calendar date.')
  // A day that the next month lacks becomes its last one: 31 January 2024 gives 29 February.
  // December runs on into the next year.
  expect(['2024-01-15', '2024-01-31', '2024-12-31'].map(monthBoundary)).toEqual([
    '2024-02-15',
    '2024-02-29',
    '2025-01-31',
  ])
})

// The first day counts, so 14 days from 6 January end on the 19th. A month ends the day before its
// boundary: from 31 January 2024 that is 29 February, less one day.
test.each<[start: string, cadence: SprintCadence | undefined, days: number | undefined, end: string]>([
  ['2025-01-06', undefined, undefined, '2025-01-19'],
  ['2025-01-06', '7', undefined, '2025-01-12'],
  ['2025-01-01', 'custom', 31, '2025-01-31'],
  ['2024-01-31', 'month', undefined, '2024-02-28'],
  ['2024-02-29', 'month', undefined, '2024-03-28'],
  ['2024-02-01', 'custom', 29, '2024-02-29'],
])('a sprint from %s (%s, %s) ends on %s', (start, cadence, days, end) =>
  expect(sprintEnd(start, cadence, days)).toBe(end),
)

// 31 days are within the general range, but from 1 February 2025 they would end on 3 March, past
// the boundary of 1 March. 32 days fail the range check before any end is worked out.
test.each([
  ['2025-02-01', 31, /longer than one calendar month/],
  ['2025-01-06', 0, /positive number/],
  ['2025-01-06', 32, /positive number/],
  ['2025-01-06', 10.5, /positive number/],
  ['2025-02-30', 14, /valid sprint start/],
])('no sprint from %s lasts %s days', (start, days, reason) =>
  expect(() => sprintEnd(start, 'custom', days)).toThrow(reason),
)

test('settings of a space are filled in', () => {
  expect(normalizeConfig({})).toMatchObject({ enabled: false, cadence: '14', custom_days: 14, timezone: 'UTC' })
  // Only the boolean true enables sprints, so the text 'true' does not. The cadence is compared as
  // text, which is why the number 7 is understood.
  const given = { enabled: 'true', cadence: 7, team_emails: [' Bea@example.com', '', 'bea@example.com'] }
  expect(normalizeConfig(given)).toMatchObject({ enabled: false, cadence: '7', team_emails: ['bea@example.com'] })
  expect(normalizeConfig({ cadence: 21 }).cadence).toBe('14')
  // An unknown timezone throws, while an unknown cadence quietly becomes '14'.
  expect(() => normalizeConfig({ timezone: 'Mars/Base' })).toThrow('Choose a valid timezone.')
})

test('a day ends when it does where the sprint is', () => {
  expect(calendarDayEnd('2025-03-21', 'Asia/Tehran').toISOString()).toBe('2025-03-21T20:29:59.999Z')
  // Berlin goes over to summer time on this day, so its end is two hours ahead of UTC, not one.
  expect(calendarDayEnd('2025-03-30', 'Europe/Berlin').toISOString()).toBe('2025-03-30T21:59:59.999Z')
  // 21:00 UTC is already 00:30 of the next day in Tehran.
  expect(todayInZone('Asia/Tehran', new Date('2025-03-21T21:00:00Z'))).toBe('2025-03-22')
})

test('sprints of a space share no day', () => {
  const first = { id: 'one', status: 'active', start_date: '2025-01-06', end_date: '2025-01-19' } as const
  const next = { start_date: '2025-01-19', end_date: '2025-02-01' }
  // Both end days belong to a sprint, so sharing 19 January alone is an overlap.
  expect(overlaps(first, next)).toBe(true)
  expect(overlaps({ ...first, status: 'cancelled' }, next)).toBe(false)
  expect(checkSprintDates(next, [first])).toMatch(/Another sprint/)
  expect(checkSprintDates({ ...next, start_date: '2025-01-20' }, [first])).toBe(null)
  // A finished sprint no longer blocks its days here, though `overlaps` by itself leaves out only
  // cancelled ones.
  expect(checkSprintDates(next, [{ ...first, status: 'finished' }])).toBe(null)
  expect(checkSprintDates({ start_date: '2025-01-20', end_date: '2025-01-19' }, [])).toMatch(/on or after/)
  // The boundary of 1 January is 1 February, and the end has to lie before it: 31 January would be
  // the last day allowed.
  expect(checkSprintDates({ start_date: '2025-01-01', end_date: '2025-02-01' }, [])).toMatch(/one calendar month/)
})

// Without a matching status in the list, a fixed set of words decides. With one, its group does:
// "done" is enough even for 'archived', while "closed" counts only if the status does not mean
// called off.
test.each([
  ['Done', [], true],
  ['shipped', [], false],
  ['shipped', [{ value: 'Shipped', group: 'done' }], true],
  ['cancelled', [{ value: 'cancelled', group: 'closed' }], false],
  ...['لغوشده', 'İptal Edildi', statusKey('İptal Edildi')].map(
    (value): [string, { value: string; group: string }[], boolean] => [value, [{ value, group: 'closed' }], false],
  ),
  ['filed', [{ name: 'filed', group: 'closed' }], true],
  ['archived', [{ value: 'archived', group: 'done' }], true],
])('a task that is %s', (status, statuses, isDone) => expect(taskDone({ status }, statuses)).toBe(isDone))

const old = { id: 'old', start_date: '2025-01-06', end_date: '2025-01-19' }
const next = { id: 'next', start_date: '2025-01-20', end_date: '2025-02-02' }
/**
 * Both dates equal their recorded defaults, which marks them as coming from the sprint.
 */
const planned = {
  id: 'task',
  sprint_id: 'old',
  start_date: '2025-01-06',
  due_date: '2025-01-19',
  sprint_date_defaults: { start_date: '2025-01-06', due_date: '2025-01-19' },
}
/**
 * The due date has no default here, so it counts as chosen by somebody and must survive a change
 * of sprint.
 */
const chosen = { ...planned, due_date: '2025-01-25', sprint_date_defaults: { start_date: '2025-01-06' } }

// Each row gives the stored task, the patch, the sprint it goes to and the fields expected. In the
// row of 'late', the sprint would supply 20 January as start, after the chosen 10 January, so the
// start is dropped again. An emptied date counts as a choice only for a task with an id; a new one
// still gets its dates.
test.each([
  [
    'goes along with its sprint',
    planned,
    {},
    next,
    { start_date: '2025-01-20', due_date: '2025-02-02', sprint_date_warning: null },
  ],
  [
    'gives dates back that were not its own',
    planned,
    {},
    null,
    { start_date: null, due_date: null, sprint_date_defaults: {} },
  ],
  ['keeps a date that somebody has chosen', chosen, {}, next, { start_date: '2025-01-20', sprint_date_warning: null }],
  [
    'keeps one outside too, and says so',
    { ...chosen, due_date: '2025-03-01' },
    {},
    next,
    { sprint_date_warning: 'outside_sprint' },
  ],
  [
    'gets no start after a day that is chosen',
    { id: 'late', due_date: '2025-01-10' },
    {},
    next,
    { start_date: null, sprint_date_warning: 'outside_sprint' },
  ],
  [
    'stays without a date that somebody has cleared',
    planned,
    { start_date: null },
    next,
    { start_date: null, due_date: '2025-02-02' },
  ],
  ['gets dates when it is new', {}, { start_date: '' }, next, { start_date: '2025-01-20', due_date: '2025-02-02' }],
])('a task %s', (_, task, patch, sprint, result) => {
  expect(taskSprintDates(task, patch, sprint)).toMatchObject(result)
})

test('dates that make no sense are refused', () => {
  // Both days are in the patch and so count as chosen. Neither can give way, which leaves only the
  // error.
  const wrong = { start_date: '2025-01-10', due_date: '2025-01-08' }
  expect(() => taskSprintDates(planned, wrong, old)).toThrow('Task start date must be on or before its due date.')
  expect(() => taskSprintDates(planned, { due_date: 'soon' }, old)).toThrow('Choose valid task dates.')
})

test('a sprint that moves takes the dates along that come from it', () => {
  // The exact comparison also shows that the chosen due date is not part of the change. It stays
  // on 25 January, past the end on the 19th, hence the warning.
  expect(followSprint(chosen, { ...old, start_date: '2025-01-08' })).toEqual({
    start_date: '2025-01-08',
    sprint_date_defaults: { start_date: '2025-01-08' },
    sprint_date_warning: 'outside_sprint',
  })
})

test('a sprint that is put off gives way to the dates that somebody has chosen', () => {
  const later = { start_date: '2025-02-03', end_date: '2025-02-16' }
  // The start would move to 3 February, after the chosen 25 January, so it is emptied and its
  // default forgotten.
  expect(followSprint(chosen, later)).toEqual({
    start_date: null,
    sprint_date_defaults: {},
    sprint_date_warning: 'outside_sprint',
  })
  // The mirror case: the due date would move to 12 January, before the chosen start on the 15th.
  const startsLate = { ...planned, start_date: '2025-01-15', sprint_date_defaults: { due_date: '2025-01-19' } }
  expect(followSprint(startsLate, { start_date: '2024-12-30', end_date: '2025-01-12' })).toMatchObject({
    due_date: null,
  })
})

test('a draft takes the dates of its sprint, and gives them back', () => {
  const draft = applySprintToDraft({ title: 'Sail', start_date: '', due_date: '' }, next)
  expect(draft).toMatchObject({ sprint_id: 'next', start_date: '2025-01-20', due_date: '2025-02-02' })
  // Taking the draft out works only because the first call recorded the defaults in it. Dates come
  // back as empty text, not null.
  expect(applySprintToDraft(draft, null)).toMatchObject({ sprint_id: null, start_date: '', due_date: '' })
})

test('what a task can be put in, and which events hold', () => {
  const sprints = (['planned', 'active', 'finished', 'cancelled', 'planned'] as const).map((status, at) => ({
    id: String(at),
    space_id: at < 4 ? 'studio' : 'hall',
    status,
  }))
  // The finished sprint '2' stays on offer because the task is in it. '3' is cancelled, and '4' is
  // open but belongs to another space.
  expect(eligibleSprintsForTask(sprints, 'studio', '2').map(({ id }) => id)).toEqual(['0', '1', '2'])
  const event = { type: 'daily', date: '2025-01-06', notes: '' } as const
  const chain = [
    { ...event, id: 'a' },
    { ...event, id: 'b', supersedes_id: 'a' },
    { ...event, id: 'c', supersedes_id: 'b' },
  ]
  // An event drops out once another names it in `supersedes_id`: b replaces a and c replaces b, so
  // c alone holds.
  expect(currentScrumEvents(chain).map(({ id }) => id)).toEqual(['c'])
})
