/*
 * Checks with fake time that a count eases towards its target, continues from the shown number and
 * ends rounded.
 */
import { act, render, screen } from '@testing-library/react'
import { expect, onTestFinished, test, vi } from 'vitest'
import { AnimatedNumber } from '#client/ui/motion/AnimatedNumber.tsx'

test('a number counts from what it shows to its newest value, and not beyond', () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const { rerender } = render(<AnimatedNumber value={null} className="number" />)
  const shown = () => Number(screen.getByText(/\d/).textContent.replace(',', ''))
  const wait = (ms: number) => {
    act(() => void vi.advanceTimersByTime(ms))
  }
  rerender(<AnimatedNumber value={1000} />)
  wait(208)
  // 208 of 800 ms is 0.26 of the way, and 1 - 0.74³ gives about 595 of 1000.
  expect(shown()).toBeGreaterThan(560)
  expect(shown()).toBeLessThan(600)
  const before = shown()
  rerender(<AnimatedNumber value="1234.6" />)
  expect(shown()).toBe(before)
  wait(2000)
  screen.getByText('1,235')
})
