import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter, useLocation } from 'react-router'
import { expect, test, vi } from 'vitest'
import { AuthContext } from '#client/core/session/useAuth.ts'
import { JoinByCode } from '#client/meetings/JoinByCode.tsx'
import type { useMeetings } from '#client/meetings/useMeetings.ts'

const enterCall = vi.hoisted(() => vi.fn<() => Promise<void>>(async () => {}))
vi.mock('#client/calls/shared/startCall.ts', () => ({ enterCall }))

const Address = () => <output>{useLocation().pathname}</output>

test.each([
  ['the link, if they were not invited', undefined, '/m/abc-defg-hij', 0],
  ['the call, if they have accepted', 'ACCEPTED', '/Meet', 1],
  ['nowhere, before they have accepted', 'INVITED', '/Meet', 0],
])('the code of a planned meeting leads somebody who knows of it to %s', (_, answer, address, calls) => {
  enterCall.mockClear()
  const meeting = { id: 'budget', title: 'Budget', create_mode: 'LATER', meeting_code: 'abc-defg-hij' }
  const meetings = { all: [meeting], live: new Set(), answerOf: () => answer } as unknown as ReturnType<
    typeof useMeetings
  >
  render(
    <MemoryRouter initialEntries={['/Meet']}>
      <AuthContext value={{ user: { email: 'bea@example.com' } } as never}>
        <JoinByCode meetings={meetings} onFound={() => {}} />
      </AuthContext>
      <Address />
    </MemoryRouter>,
  )
  fireEvent.change(screen.getByRole('textbox'), { target: { value: 'abcdefghij' } })
  fireEvent.click(screen.getByRole('button', { name: 'Join' }))
  expect([screen.getByRole('status').textContent, enterCall.mock.calls.length]).toEqual([address, calls])
})
