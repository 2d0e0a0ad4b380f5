/*
 * Follows a service watch through maintenance, a lost connection and a new build on a fake clock,
 * then checks damaged stored statuses and the focus on the maintenance page.
 */
import { render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { createServiceWatch } from '#client/platform/createServiceWatch.ts'
import { readCachedMaintenanceStatus } from '#client/platform/shared/maintenanceStatus.ts'
import MaintenancePage from '#client/ui/pages/trouble/MaintenancePage.tsx'
import { normalizeMaintenanceStatus, type ServiceStatus } from '#common/platform/maintenance.ts'

// A status stored by one test would otherwise be found by the next.
afterEach(() => {
  vi.useRealTimers()
  localStorage.clear()
})

const answer = (change: Partial<ServiceStatus> = {}) => ({
  ...normalizeMaintenanceStatus({ enabled: 'true' }),
  build: 'one',
  ...change,
})

test('the pages close during maintenance and open by themselves, and a newer client is noticed', async () => {
  vi.useFakeTimers()
  const read = vi.fn<() => Promise<ServiceStatus>>().mockResolvedValue(answer())
  const onNewBuild = vi.fn<() => void>()
  const watch = createServiceWatch(read, onNewBuild)
  watch.start()
  // Lets the promise of the first read settle without moving the clock.
  await vi.advanceTimersByTimeAsync(0)
  expect(watch.getSnapshot().mode).toBe('open')

  // Only one read may fall into these two minutes: a second would get the default answer, which is
  // not maintenance.
  read.mockResolvedValueOnce(answer({ enabled: true }))
  await vi.advanceTimersByTimeAsync(120_000)
  expect(watch.getSnapshot().mode).toBe('maintenance')
  // This watch is never started, so its mode cannot come from a read of its own.
  expect(createServiceWatch(read, onNewBuild).getSnapshot().mode).toBe('maintenance') // after a reload, at once

  // A failed read must not open the pages; it only marks the service as unavailable.
  read.mockRejectedValueOnce(new Error('no connection'))
  await vi.advanceTimersByTimeAsync(10_000)
  expect(watch.getSnapshot()).toMatchObject({ mode: 'maintenance', isUnavailable: true })

  read.mockResolvedValue(answer({ build: 'two' }))
  await vi.advanceTimersByTimeAsync(10_000)
  expect(watch.getSnapshot()).toMatchObject({ mode: 'open', isUnavailable: false })
  expect(onNewBuild).toHaveBeenCalledOnce()
})

test('what the device has heard may be damaged', () => {
  // The first cannot be parsed and the second is null, so both give null; the array has no status,
  // which normalizes to not enabled.
  for (const stored of ['{', 'null', '[]']) {
    localStorage.setItem('ririda-maintenance-status', stored)
    expect(readCachedMaintenanceStatus()?.status.enabled ?? false).toBe(false)
  }
})

// While a check is running, the button must be disabled.
test('a screen reader begins with what has happened', () => {
  render(<MaintenancePage checking unavailable onCheck={() => {}} />)
  expect(document.activeElement).toBe(screen.getByRole('heading', { name: 'Ririda is under maintenance.' }))
  expect(screen.getByRole('status').textContent).toContain('We’ll keep checking')
  expect(screen.getByRole<HTMLButtonElement>('button', { name: 'Refresh' }).disabled).toBe(true)
})
