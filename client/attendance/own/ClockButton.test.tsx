import { fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import { ClockButton } from '#client/attendance/own/ClockButton.tsx'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'

const clock = vi.hoisted(() => vi.fn<(input: { action: string }) => Promise<object>>())
vi.mock('#client/attendance/shared/wellbeingApi.ts', () => ({ wellbeingApi: { clockAttendance: clock } }))
vi.mock('#client/core/data/useRecords.ts', async actual => ({
  ...(await actual<object>()),
  useRecords() {
    const [records, setRecords] = useState<object[]>([])
    clock.mockImplementation(async ({ action }) => {
      setRecords(action === 'CLOCK_IN' ? [{ id: 'work', clock_in_at: new Date().toISOString() }] : [])
      return {}
    })
    return { records }
  },
}))

test('whoever presses twice has begun their work, and not ended it at once', async () => {
  render(<ClockButton />, {
    wrapper: ({ children }) => <AuthContext value={{ user: { email: 'irem@x.test' } } as Auth}>{children}</AuthContext>,
  })
  fireEvent.click(screen.getByRole('button'))
  await screen.findByText('Clock out')
  fireEvent.click(screen.getByRole('button'))
  await new Promise(resolve => setTimeout(resolve, 50))
  expect(clock).toHaveBeenCalledOnce()
  screen.getByText('Clock out')
})
