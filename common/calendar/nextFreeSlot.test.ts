/*
 * Runs a table of cases through `nextFreeSlot` and compares where the slot it finds begins. A row
 * overrides only what it needs; the rest falls back to Monday 10:07, nothing taken, the default
 * schedule in UTC, and no shifts or leave. Times are read as UTC, so results do not depend on the
 * zone of the machine.
 */
import { expect, test } from 'vitest'
import { nextFreeSlot } from '#common/calendar/nextFreeSlot.ts'
import { defaultWorkSchedule, type WorkSchedule } from '#common/calendar/workSchedule.ts'
import type { WorkIntervals } from '#common/calendar/workTime.ts'

/**
 * These strings reach the search unparsed, so they carry their own Z, unlike the times in `now`
 * and `busy`.
 */
const between = (start_at: string, end_at: string) => ({ start_at, end_at })

interface Case {
  now?: string
  busy?: [start: string, end: string][]
  schedule?: Partial<WorkSchedule>
  own?: Partial<WorkIntervals>
  isAnyTime?: boolean
}

// 2 March 2026 is a Monday. The office works from Monday to Friday, 09:00 to 18:00.
test.for<[string, Case, string | undefined]>([
  ['begins at the next quarter of an hour', {}, '2026-03-02T10:15'],
  ['follows what is taken', { busy: [['2026-03-02T10:15', '2026-03-02T10:40']] }, '2026-03-02T10:40'],
  ['fits before the next meeting', { busy: [['2026-03-02T11:00', '2026-03-02T12:00']] }, '2026-03-02T10:15'],
  [
    'is no shorter than 45 minutes, whatever overlaps',
    {
      busy: [
        ['2026-03-02T10:50', '2026-03-02T11:00'],
        ['2026-03-02T10:30', '2026-03-02T12:00'],
      ],
    },
    '2026-03-02T12:00',
  ],
  ['waits for Monday', { now: '2026-03-06T17:20' }, '2026-03-09T09:00'],
  ['comes at night, if that is wanted', { now: '2026-03-06T17:20', isAnyTime: true }, '2026-03-06T17:30'],
  ['reaches up to midnight', { now: '2026-03-02T23:10', schedule: { end_time: '24:00' } }, '2026-03-02T23:15'],
  [
    'lies in a shift over midnight',
    { now: '2026-03-03T00:05', schedule: { start_time: '22:00', end_time: '06:00' } },
    '2026-03-03T00:15',
  ],
  [
    'goes by shifts in their week',
    { own: { shifts: [between('2026-03-04T14:00Z', '2026-03-04T20:00Z')] } },
    '2026-03-04T14:00',
  ],
  ['leaves out leave', { own: { leave: [between('2026-03-02T00:00Z', '2026-03-04T00:00Z')] } }, '2026-03-04T09:00'],
  [
    'leaves out leave at any time, too',
    { isAnyTime: true, own: { leave: [between('2026-03-02T00:00Z', '2026-03-04T00:00Z')] } },
    '2026-03-04T00:00',
  ],
  ['is not there where nobody ever works', { schedule: { work_days: [] } }, undefined],
  ['is not there in a month without a gap', { busy: [['2026-03-01T00:00', '2026-05-01T00:00']] }, undefined],
])('free time %s', ([, { now = '2026-03-02T10:07', busy = [], schedule, own = {}, isAnyTime }, start]) => {
  const at = (time: string) => Date.parse(`${time}Z`)
  // The order of `busy` does not matter. In the overlapping case the search stands at 10:15, the
  // entry from 10:30 begins before 11:00 and moves it to 12:00, and the one that ends at 11:00
  // cannot move it back.
  const found = nextFreeSlot({
    now: at(now),
    busy: busy.map(([from, to]) => ({ start: at(from), end: at(to) })),
    schedule: { ...defaultWorkSchedule('UTC'), ...schedule },
    own: { shifts: [], leave: [], ...own },
    isAnyTime,
  })
  // Without a slot, `found` stays undefined and goes into the comparison as it is, which the last
  // two rows expect.
  expect(found && new Date(found.start).toISOString().slice(0, 16)).toBe(start)
})
