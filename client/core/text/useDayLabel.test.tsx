import { act, renderHook } from '@testing-library/react'
import { afterEach, expect, test } from 'vitest'
import { languageStore } from '#client/core/text/languageStore.ts'
import { useDayLabel } from '#client/core/text/useDayLabel.ts'

afterEach(() => act(async () => languageStore.setLanguage('en')))

test('a day of another year says so, by the calendar that the person reads', async () => {
  const { result } = renderHook(useDayLabel)
  const name = (days: string[]) => days.map(day => result.current(day, '2026-12-24'))
  const days = ['2026-12-25', '2026-05-01', '2024-05-01', '2027-01-05']
  expect(name(days)).toEqual(['Tomorrow', '1 May', '1 May 2024', '5 Jan 2027'])
  await act(async () => languageStore.setLanguage('fa'))
  expect(name(days)).toEqual(['فردا', '۱۱ اردیبهشت', '۱۲ اردیبهشت ۱۴۰۳', '۱۵ دی'])
})
