import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, onTestFinished, test, vi } from 'vitest'
import FreeSlotWidget from '#client/calendar/free/calendar.widget.tsx'
import { AuthContext } from '#client/core/session/useAuth.ts'

const at = (day: string) => ({ start_at: `${day}T10:00:00.000Z`, end_at: `${day}T11:00:00.000Z` })

vi.mock('#client/calendar/events/shared/useCalendarEvents.ts', () => ({
  useCalendarEvents: (first: string, last: string) => ({
    events: [{ type: 'meeting', title: 'Board', ...at('2026-04-29') }].filter(
      ({ start_at }) => start_at.slice(0, 10) >= first && start_at.slice(0, 10) <= last,
    ),
  }),
}))
vi.mock('#client/core/data/useRecords.ts', () => ({ useRecords: () => ({ records: [] }) }))
vi.mock('#client/core/access/useWorkspaceAccess.ts', () => ({
  useWorkspaceAccess: () => ({ canAccessApp: () => false }),
}))
vi.mock('#client/calendar/booking/shared/data.ts', () => ({
  getPublicAvailabilityPage: async () => ({ slots: [at('2026-04-29'), at('2026-04-30')] }),
}))

test('a shared time is one at which the person is free, also on the last days that a booking page offers', async () => {
  vi.useFakeTimers({ now: new Date('2026-03-02T09:00Z'), toFake: ['Date'] })
  onTestFinished(() => void vi.useRealTimers())
  render(
    <AuthContext value={{ user: { timezone: 'UTC' } } as never}>
      <FreeSlotWidget widget={{} as never} rows={3} />
    </AuthContext>,
    { wrapper: MemoryRouter },
  )
  fireEvent.click(screen.getByRole('button', { name: 'Find a shared time' }))
  fireEvent.change(await screen.findByLabelText('Their booking link'), { target: { value: 'advice' } })
  fireEvent.click(screen.getByRole('button', { name: 'Find' }))
  expect((await screen.findByRole('link', { name: /^Book/ })).textContent).toContain('30 Apr')
})
