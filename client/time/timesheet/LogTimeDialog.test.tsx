import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import { LogTimeDialog } from '#client/time/timesheet/LogTimeDialog.tsx'

test('whoever types 24:00 for the end, and then an earlier time, ends on the day on which they began', () => {
  vi.useFakeTimers({ now: new Date('2027-01-04T17:00:00Z'), toFake: ['Date'] })
  render(
    <MemoryRouter>
      <AuthContext value={{ user: { email: 'ada', timezone: 'UTC' } } as Auth}>
        <LogTimeDialog workspaceId="workspace" isWhole={false} onClose={() => {}} onSaved={() => {}} />
      </AuthContext>
    </MemoryRouter>,
  )
  const days = ['24:00', '18:00', '24:00', '02:00'].map(time => {
    fireEvent.change(screen.getByLabelText('End time'), { target: { value: time } })
    fireEvent.blur(screen.getByLabelText('End time'))
    return screen.getByLabelText('To').textContent
  })
  vi.useRealTimers()
  expect(days).toEqual(['5 Jan 2027', '4 Jan 2027', '5 Jan 2027', '5 Jan 2027'])
})
