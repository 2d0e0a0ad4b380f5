import { expect, test } from 'vitest'
import { readTypedTime } from '#client/ui/editors/readTypedTime.ts'

test.each([
  ['9', '09:00'],
  ['930', '09:30'],
  ['21.05', '21:05'],
  ['9:30 PM', '21:30'],
  ['12 am', '00:00'],
  ['12:15pm', '12:15'],
  ['۹:۳۰', '09:30'],
  ['۹:۳۰ ب.ظ.', '21:30'],
  ['9:30 ÖS', '21:30'],
  ['24:00', undefined],
  ['9:75', undefined],
  ['13 pm', undefined],
  ['soon', undefined],
])('"%s" is the time %s', (typed, time) => expect(readTypedTime(typed)).toBe(time))
