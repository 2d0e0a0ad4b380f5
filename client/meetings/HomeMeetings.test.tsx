import { render, screen } from '@testing-library/react'
import type { ReactNode } from 'react'
import { MemoryRouter } from 'react-router'
import { expect, onTestFinished, test, vi } from 'vitest'
import { AuthContext } from '#client/core/session/useAuth.ts'
import UpcomingWidget from '#client/meetings/coming/upcoming.widget.tsx'
import HomeMeetings from '#client/meetings/HomeMeetings.slot.tsx'
import { AppDialogsProvider } from '#client/ui/feedback/AppDialogsProvider.tsx'

const meetings = [
  { id: 'dinner', title: 'Dinner', start_at: '2026-03-06T09:00:00.000Z', end_at: '2026-03-06T09:30:00.000Z' },
  { id: 'breakfast', title: 'Breakfast', start_at: '2026-03-06T18:00:00.000Z', end_at: '2026-03-06T18:30:00.000Z' },
].map(meeting => ({ ...meeting, member_emails: [] }))

vi.mock('#client/core/data/useRecords.ts', () => ({
  useRecords(kind: string, search: { where?: { field: 'start_at' | 'end_at'; texts: [string, string] }[] } | null) {
    const isFound = (meeting: (typeof meetings)[number]) =>
      search?.where?.every(({ field, texts: [from, to] }) => meeting[field] >= from && (!to || meeting[field] <= to))
    return { records: kind === 'Meeting' ? meetings.filter(isFound) : [] }
  },
}))

test('the meetings of today are those of the clock by which they are written, wherever the device is', () => {
  // Half past midnight on the sixth, where the profile is. No device that is further west has that day yet.
  vi.useFakeTimers({ now: new Date('2026-03-05T10:30Z'), toFake: ['Date'] })
  onTestFinished(() => void vi.useRealTimers())
  const user = { email: 'ada@example.com', timezone: 'Pacific/Kiritimati' }
  const draw = (children: ReactNode) =>
    render(
      <AuthContext value={{ user } as never}>
        <AppDialogsProvider>{children}</AppDialogsProvider>
      </AuthContext>,
      { wrapper: MemoryRouter },
    )

  const { unmount } = draw(<HomeMeetings />)
  expect(screen.getAllByRole('link').map(({ textContent }) => textContent)).toEqual(['Dinner'])
  unmount()
  draw(<UpcomingWidget widget={{} as never} rows={3} />)
  expect(screen.getAllByRole('link').map(({ textContent }) => textContent)).toEqual([
    expect.stringMatching(/23:00.*Today/),
    expect.stringMatching(/08:00.*Tomorrow/),
  ])
})
