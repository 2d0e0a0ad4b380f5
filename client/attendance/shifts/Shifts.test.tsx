/*
 * Renders the week of shifts with fixed records, members and planning rights, and checks which
 * shifts show and what a new one proposes. The clock stands at noon UTC on Wednesday, 9 January
 * 2030, so that week holds one shift that is over and two to come, while a fourth began on the
 * Sunday before. One shared object answers both for the records and for the directory, and the
 * last test changes it in place, which tests after it would see.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import type { ReactNode } from 'react'
import { Link, MemoryRouter } from 'react-router'
import { expect, onTestFinished, test, vi } from 'vitest'
import { ActionsPlace } from '#client/attendance/shared/AttendanceActions.tsx'
import Shifts from '#client/attendance/shifts/Shifts.tsx'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import { AppDialogsProvider } from '#client/ui/feedback/AppDialogsProvider.tsx'

/**
 * Calls of vi.mock are moved above the imports, so what their factories refer to is made with
 * vi.hoisted to exist by then. Each shift ends eight hours after it starts, and its id gives the
 * day on which it was created.
 */
const data = vi.hoisted(() => ({
  records: [
    { id: '1', employee_email: 'bea@x.test', starts_at: '2030-01-10T08:00:00.000Z', role: 'Desk' },
    { id: '2', employee_email: 'gil@x.test', starts_at: '2030-01-10T08:00:00.000Z', role: 'Roof' },
    { id: '3', employee_email: 'gil@x.test', starts_at: '2030-01-08T08:00:00.000Z', role: 'Yard' },
    { id: '4', employee_email: 'bea@x.test', starts_at: '2030-01-06T18:00:00.000Z', role: 'Sunday night' },
  ].map(shift => ({
    ...shift,
    ends_at: new Date(Date.parse(shift.starts_at) + 8 * 3_600_000).toISOString(),
    created_date: `2030-01-0${shift.id}T08:00:00.000Z`,
  })),
  members: [],
  everybody: [{ email: 'bea@x.test' }, { email: 'gil@x.test', is_intern: true }],
}))
// The query is ignored and all four shifts come back, so leaving out other weeks is up to the
// component.
vi.mock('#client/core/data/useRecords.ts', async actual => ({ ...(await actual<object>()), useRecords: () => data }))
vi.mock('#client/ui/people/useMemberDirectory.ts', () => ({ useMemberDirectory: () => data }))
// Only bea may be planned for, so gil, an intern outside this list, counts as a guest.
vi.mock('#client/attendance/useHrOperations.ts', () => ({
  useHrOperations: () => ({ answer: { managed_member_emails: ['bea@x.test'] } }),
}))

// Nothing has a place in this window, near which rows are drawn.
vi.mock('#client/ui/table/LongList.tsx', () => ({
  LongList: <Row,>({ rows, children }: { rows: Row[]; children: (row: Row) => ReactNode }) => rows.map(children),
}))

function renderShifts(address = '/Attendance?section=shifts') {
  // The clock is set before rendering, because the first week is chosen on mount.
  vi.setSystemTime('2030-01-09T12:00:00Z')
  onTestFinished(() => void vi.useRealTimers())
  render(
    <MemoryRouter initialEntries={[address]}>
      <Link to="?section=shifts&day=2030-01-10">Next news</Link>
      <AuthContext value={{ user: { email: 'ada@x.test' } } as Auth}>
        <AppDialogsProvider>
          <ActionsPlace value={document.body}>
            <Shifts />
          </ActionsPlace>
        </AppDialogsProvider>
      </AuthContext>
    </MemoryRouter>,
  )
}
const isShown = (role: string) => !!screen.queryByText(role)

// Roof and Yard are both gil's: the one on the 10th is still to come, the one on the 8th has
// begun.
test('the plan leaves out what guests would have to work, and keeps what they have worked', () => {
  renderShifts()
  expect(['Desk', 'Roof', 'Yard'].map(isShown)).toEqual([true, false, true])
})

// This shift begins on the 6th at 18:00 and ends on the 7th at 02:00, inside the week that must
// not show it.
test('a night between two weeks stands in the first one alone, or it would look like two', () => {
  renderShifts()
  expect(isShown('Sunday night')).toBe(false)
  fireEvent.click(screen.getByRole('button', { name: 'Previous week' }))
  expect(isShown('Sunday night')).toBe(true)
})

test('the news of a shift leads to its week, also while another one is open', () => {
  renderShifts('/Attendance?section=shifts&day=2030-01-06')
  expect(['Sunday night', 'Desk'].map(isShown)).toEqual([true, false])
  fireEvent.click(screen.getByText('Next news'))
  expect(['Sunday night', 'Desk'].map(isShown)).toEqual([false, true])
})

test('the next shift is proposed on the day and at the times of the last one', () => {
  // Without this, the newest shift on show would be Yard, created on the 3rd. Its day, the 8th,
  // lies before today, and the dialog would propose the 9th.
  data.records[0]!.created_date = '2030-01-09T08:00:00.000Z'
  renderShifts()
  fireEvent.click(screen.getByRole('button', { name: 'Plan a shift' }))
  const times = ['Start time', 'End time'].map(label => screen.getByLabelText<HTMLInputElement>(label).value)
  expect(times).toEqual(['08:00', '16:00'])
  expect(screen.getByRole('button', { name: 'Day' }).textContent).toContain('10')
})
