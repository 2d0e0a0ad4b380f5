import { renderHook } from '@testing-library/react'
import { expect, onTestFinished, test, vi } from 'vitest'
import { useAgeLabel } from '#client/core/text/useAgeLabel.ts'

test('just after midnight, only what is an hour old was yesterday', () => {
  vi.useFakeTimers({ now: new Date(2026, 2, 3, 0, 5), toFake: ['Date'] })
  onTestFinished(() => void vi.useRealTimers())
  const { result } = renderHook(useAgeLabel)
  const ages = [new Date(2026, 2, 2, 23, 50), new Date(2026, 2, 2, 23, 0)].map(date =>
    result.current(date.toISOString()),
  )
  expect(ages).toEqual(['15 min', 'Yesterday'])
})
