import { fireEvent, render, screen } from '@testing-library/react'
import { expect, onTestFinished, test, vi } from 'vitest'
import { BookingSheet } from '#client/calendar/booking/BookingSheet.tsx'
import { httpClient } from '#client/core/http/httpClient.ts'

test.each([
  ['Pacific/Kiritimati', '15:00 in Kiritimati, 01:00 for you'],
  ['UTC', undefined],
])('whoever books in %s sees when it is for them', async (timezone, both) => {
  const device = vi.spyOn(Intl.DateTimeFormat.prototype, 'resolvedOptions')
  device.mockReturnValue({ timeZone: 'UTC' } as never)
  onTestFinished(() => device.mockRestore())
  const start_at = timezone === 'UTC' ? '2030-01-07T15:00:00.000Z' : '2030-01-07T01:00:00.000Z'
  const end_at = new Date(Date.parse(start_at) + 1_800_000).toISOString()
  const page = { title: 'Advice', duration_minutes: 30, timezone, workspace_name: 'Yard' }
  const answer = { page, slots: [{ date: '2030-01-07', start_at, end_at }] }
  vi.spyOn(httpClient, 'request').mockResolvedValue({ data: { data: answer } })
  render(<BookingSheet slug="advice" startAt="" />)
  fireEvent.click(await screen.findByRole('button', { name: '15:00' }))
  expect(screen.queryByText(/for you$/)?.textContent).toBe(both)
  expect(!!screen.queryByText(/^All times are those in Kiritimati/)).toBe(!!both)
})
