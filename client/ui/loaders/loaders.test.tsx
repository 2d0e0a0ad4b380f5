/*
 * Checks which kind of placeholder belongs to an address, and when a placeholder comes into view.
 * The address table needs no rendering. The tests that wait render under fake timers and move them
 * on inside act, so that React has applied the new state before the markup is read.
 */
import { act, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { ContentSkeleton } from '#client/ui/loaders/ContentSkeleton.tsx'
import { loaderKindForPath } from '#client/ui/loaders/loaderKinds.ts'
import { PageLoader } from '#client/ui/loaders/PageLoader.tsx'
import { Spinner } from '#client/ui/loaders/Spinner.tsx'

// Runs after a failed test too, so fake timers can't leak into the next one.
afterEach(() => vi.useRealTimers())

// Each row holds path, search, variant and expected kind. An unknown view such as gantt falls back
// to the page's own kind, and "/constructor" must not match a property that plain objects inherit.
test.for([
  ['/MyTasks', '?view=board', '', 'board'],
  ['/ListView', '?view=Calendar', '', 'calendar'],
  ['/MyTasks', '?view=gantt', '', 'mytasks'],
  ['/OfficeAutomation', '?tab=process', '', 'processbuilder'],
  ['/Chat', '', 'mail', 'email'],
  ['/Chat', '', 'rows', 'chat'],
  ['/task/x7Kq', '', '', 'shortlink'],
  ['/ABC-12', '', '', 'tasklink'],
  ['/constructor', '', '', 'orbit'],
] as const)('%s%s with the variant "%s" opens as %s', ([path, search, variant, kind]) => {
  expect(loaderKindForPath(path, search, variant)).toBe(kind)
})

test('a page that is about to open has its shape and keeps the start waiting; a panel does not', () => {
  vi.useFakeTimers()
  const { container, rerender } = render(<PageLoader page pathname="/MyTasks" search="?view=board" />)
  act(() => void vi.advanceTimersByTime(250))
  expect(container.querySelector('[data-page-pending="true"] [data-page-loader="board"]')).not.toBeNull()
  rerender(<PageLoader label="Loading files" />)
  expect(container.querySelector('[data-page-pending]')).toBeNull()
  expect(container.querySelector('[data-skeleton-variant="rows"]')!.textContent).toBe('Loading files')
})

test('what loads at once is never seen to load', () => {
  vi.useFakeTimers()
  const { container, rerender } = render(<ContentSkeleton />)
  const isSeen = () => !container.querySelector('.content-skeleton')!.classList.contains('invisible')
  expect(isSeen()).toBe(false)
  act(() => void vi.advanceTimersByTime(250))
  expect(isSeen()).toBe(true)
  rerender(<ContentSkeleton key="next" />) // one that follows another does not blink
  // The changed key makes React mount a new instance, so this doesn't pass on state kept from the
  // old one.
  expect(isSeen()).toBe(true)
})

test('a mark beside words that say the same is silent', () => {
  const { rerender } = render(<Spinner className="animate-spin size-lg" />)
  expect(screen.getByRole('status', { name: 'Loading' }).className).toBe('ririda-spinner size-lg')
  rerender(<Spinner aria-hidden />)
  // With hidden set, the query also finds elements under aria-hidden, so null means that the role
  // itself is gone.
  expect(screen.queryByRole('status', { hidden: true })).toBeNull()
})
