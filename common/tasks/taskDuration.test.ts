import { expect, test } from 'vitest'
import {
  combineDurationMinutes,
  formatTaskDuration,
  normalizeDurationDigits,
  splitDurationMinutes,
} from '#common/tasks/taskDuration.ts'

test.each([
  [65, 'en', '1 hour 5 minutes'],
  [60, 'en', '1 hour'],
  ['0', 'en', '0 minutes'],
  [12.7, 'en', '12 minutes'],
  [-1, 'en', ''],
  [' ', 'en', ''],
  [90, 'tr', '1 saat 30 dakika'],
  [90, 'fa', '1 ساعت و 30 دقیقه'],
] as const)('%j minutes in %s: "%s"', (minutes, language, text) => {
  expect(formatTaskDuration(minutes, language)).toBe(text)
})

test('hours and minutes are typed on any keyboard', () => {
  expect(['۱۲', '٣', ' 4 ', '', '1a', '-1'].map(normalizeDurationDigits)).toEqual(['12', '3', '4', '', null, null])
  expect(combineDurationMinutes('1', '90')).toBe(150)
  expect(splitDurationMinutes(150)).toEqual({ hours: '2', minutes: '30' })
  expect(splitDurationMinutes(null)).toEqual({ hours: '', minutes: '' })
})
