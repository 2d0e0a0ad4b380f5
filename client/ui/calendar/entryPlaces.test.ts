/*
 * Checks how entries are laid out, within the hours of a day and on the lines of a week. Each test
 * builds entries in whole hours, runs the real placing functions and compares a short summary of
 * lanes, spans, minutes or ids.
 */
import { expect, test } from 'vitest'
import type { CalendarEntry } from '#client/ui/calendar/CalendarEntry.ts'
import { linesOfWeek, placeInDay } from '#client/ui/calendar/entryPlaces.ts'

const day = (number: number) => `2025-12-${String(number).padStart(2, '0')}`
/**
 * Hours become minutes here, and `to` counts from the midnight of the last day, so 23 to 1 over
 * two days is two hours.
 */
const entry = (id: string, from: number, to: number, [first, last] = [8, 8], isWhole = false): CalendarEntry => ({
  id,
  day: day(first),
  lastDay: day(last),
  from: from * 60,
  to: to * 60,
  isWhole,
})

test('what overlaps shares the width, and what comes after it has all of it again', () => {
  // 'third' starts at 660, just when 'second' ends, so it gets lane 1 again. At 720 both lanes
  // have ended, which begins a new group with a single lane.
  const entries = [entry('long', 9, 12), entry('second', 10, 11), entry('third', 11, 12), entry('later', 12, 13)]
  const placed = placeInDay(entries, day(8)).map(({ entry: { id }, lane, lanes }) => `${id} ${lane + 1}/${lanes}`)
  expect(placed).toEqual(['long 1/2', 'second 2/2', 'third 2/2', 'later 1/1'])
})

test('beside others it takes the width that they leave free', () => {
  // From 10 on lanes 1 and 2 are free: 'after' takes lane 1 and, with nothing beside it, spans 3 -
  // 1 = 2.
  const entries = [entry('long', 9, 12), entry('second', 9, 10), entry('third', 9, 10), entry('after', 10, 12)]
  const placed = placeInDay(entries, day(8)).map(({ entry: { id }, span, lanes }) => `${id} ${span}/${lanes}`)
  expect(placed).toEqual(['long 1/3', 'second 1/3', 'third 1/3', 'after 2/3'])
})

test('what goes on over midnight lies in the hours of both days', () => {
  const night = entry('night', 23, 1, [8, 9])
  expect(placeInDay([night], day(8))).toMatchObject([{ from: 23 * 60, to: 24 * 60 }])
  expect(placeInDay([night], day(9))).toMatchObject([{ from: 0, to: 60 }])
})

test('what takes several days keeps its line in each of them', () => {
  const week = [8, 9, 10, 11, 12, 13, 14].map(day)
  const entries = [
    entry('fair', 0, 0, [9, 11], true),
    entry('trip', 0, 0, [6, 9], true),
    entry('briefing', 9, 10, [10, 10]),
  ]
  const lines = linesOfWeek(entries, week)
  expect([8, 9, 10, 12].map(date => lines.get(day(date))!.map(each => each?.id ?? null))).toEqual([
    ['trip'],
    ['trip', 'fair'],
    [null, 'fair', 'briefing'],
    [],
  ])
})
