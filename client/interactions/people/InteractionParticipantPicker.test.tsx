import { fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import { AuthContext } from '#client/core/session/useAuth.ts'
import { InteractionParticipantPicker } from '#client/interactions/people/InteractionParticipantPicker.tsx'
import { type ParticipantChoice, participantsOf } from '#client/interactions/people/participantChoice.ts'
import { ParticipantRow } from '#client/interactions/people/ParticipantRow.tsx'
import type { Colleague } from '#client/interactions/people/useColleagues.ts'
import { ShellContext } from '#client/ui/frame/ShellContext.ts'
import type { PermissionOverrides } from '#common/interactions/participants.ts'
import { defaultTerms, type InteractionTerms } from '#common/interactions/terms.ts'

vi.mock('#client/ui/people/data.ts', () => ({
  getUserPresence: async () => ({ presence: { bea: { isOnline: true }, gil: { isOnline: false } } }),
}))

const person = (name: string, more: Partial<Colleague> = {}) =>
  ({ email: name.toLowerCase(), name, is_intern: false, isGuest: false, ...more }) as Colleague
const colleagues = [person('Ada'), person('Bea'), person('Ida', { is_intern: true }), person('Gil', { isGuest: true })]
const people = { colleagues, isLoading: false, error: null, reload: () => {} }

/** Answers whom the picker would send at this moment. */
function open() {
  let sent: ReturnType<typeof participantsOf> = []
  function Page() {
    const [terms, setTerms] = useState<InteractionTerms>(defaultTerms('w'))
    const [choice, setChoice] = useState<ParticipantChoice>({ roles: { bea: 'MEMBER' }, overrides: {} })
    sent = participantsOf(choice, terms, colleagues)
    return (
      <AuthContext value={{ user: { email: 'Ada' } } as never}>
        <ShellContext value={{ workspaces: [{ id: 'w' }] } as never}>
          <InteractionParticipantPicker
            title="Your people"
            people={people}
            choice={choice}
            onChange={setChoice}
            terms={terms}
            onTerms={setTerms}
          />
        </ShellContext>
      </AuthContext>
    )
  }
  render(<Page />)
  return () => Object.fromEntries(sent.map(({ email, role }) => [email, role]))
}
const click = (role: string, name: string) => fireEvent.click(screen.getByRole(role, { name }))

test('a look at a full connection loses no careful choice, and leaves somebody in charge', () => {
  const sent = open()
  click('radio', 'Full member connection')
  expect(sent()).toEqual({ ada: 'MEMBER', bea: 'MEMBER', ida: 'MEMBER' })
  click('radio', 'Controlled collaboration')
  expect(sent()).toEqual({ ada: 'ADMIN', bea: 'MEMBER' })
  click('button', 'Select all workspace members (4)')
  expect(sent()).toEqual({ ada: 'ADMIN', bea: 'MEMBER', ida: 'MEMBER', gil: 'MEMBER' })
})

test('whoever chooses people hears who of them is here', async () => {
  open()
  fireEvent(window, new Event('beforeprint')) // draws all rows, though nothing has a size here
  const here = () =>
    screen.getAllByRole('img', { name: / Online$/ }).map(each => each.getAttribute('aria-label')?.split(' ')[0])
  await vi.waitFor(() => expect(here()).toEqual(['Bea', 'Ada']))
})

test('what somebody may do comes from the terms, a decision or the role, in this order', () => {
  function Row({ of }: { of: Colleague }) {
    const [overrides, setOverrides] = useState<PermissionOverrides>({})
    const terms = { ...defaultTerms('w'), allowCrossWorkspaceChat: false }
    const nothing = () => {}
    const row = {
      isSelf: false,
      isOnline: false,
      role: 'ROUTER',
      disabled: false,
      onToggle: nothing,
      onRole: nothing,
    } as const
    return <ParticipantRow person={of} terms={terms} overrides={overrides} onOverrides={setOverrides} {...row} />
  }
  render(colleagues.slice(1, 3).map(each => <Row key={each.email} of={each} />))
  expect(screen.queryByRole('button', { name: 'Customize access for Ida' })).toBeNull() // an intern stays one
  click('button', 'Customize access for Bea')
  const isOn = (name: string) => screen.getByRole<HTMLInputElement>('switch', { name: `${name} for Bea` })
  expect([isOn('Direct messages').checked, isOn('Direct messages').disabled]).toEqual([false, true])
  expect(screen.getAllByText('Communication is disabled by the shared agreement')).toHaveLength(2)
  expect(isOn('Route tasks').checked).toBe(true)
  fireEvent.click(isOn('Route tasks'))
  expect(isOn('Route tasks').checked).toBe(false)
  screen.getByText('Explicit override')
  screen.getByText(/ · 1 override$/)
})
