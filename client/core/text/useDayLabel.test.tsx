import { act, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'
import { languageStore } from '#client/core/text/languageStore.ts'
import { useAgeLabel } from '#client/core/text/useAgeLabel.ts'
import { TimeZoneContext } from '#client/core/text/useDates.ts'
import { useDayLabel, useMomentLabel } from '#client/core/text/useDayLabel.ts'

afterEach(() => act(async () => languageStore.setLanguage('en')))

test('a day of another year says so, by the calendar that the person reads', async () => {
  const { result } = renderHook(useDayLabel)
  const name = (days: string[]) => days.map(day => result.current(day, '2026-12-24'))
  const days = ['2026-12-25', '2026-05-01', '2024-05-01', '2027-01-05']
  expect(name(days)).toEqual(['Tomorrow', '1 May', '1 May 2024', '5 Jan 2027'])
  await act(async () => languageStore.setLanguage('fa'))
  expect(name(days)).toEqual(['فردا', '۱۱ اردیبهشت', '۱۲ اردیبهشت ۱۴۰۳', '۱۵ دی'])
})

test('a moment has the day of the clock by which its time is written, wherever the device is', () => {
  vi.useFakeTimers({ now: new Date('2026-03-05T10:30Z'), toFake: ['Date'] })
  onTestFinished(() => void vi.useRealTimers())
  // Its clocks are fourteen hours ahead, and show half past midnight on the sixth.
  const wrapper = ({ children }: { children: ReactNode }) => (
    <TimeZoneContext value="Pacific/Kiritimati">{children}</TimeZoneContext>
  )
  const { result } = renderHook(() => [useMomentLabel(), useAgeLabel()], { wrapper })
  const label = (moment: string) => result.current.map(each => each(moment))
  expect(label('2026-03-05T10:10Z')).toEqual(['00:10', '20 min'])
  expect(label('2026-03-05T08:10Z')).toEqual(['Yesterday', 'Yesterday'])
})
