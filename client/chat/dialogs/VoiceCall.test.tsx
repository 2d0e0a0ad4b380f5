import { act, fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter, useNavigate } from 'react-router'
import { expect, test, vi } from 'vitest'
import VoiceCall from '#client/chat/dialogs/VoiceCall.tsx'
import { recordVoiceCallIntent } from '#client/core/native/voiceCalls.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'

const startCall = vi.hoisted(() => vi.fn<(call: object) => void>())
vi.mock('#client/calls/shared/startCall.ts', () => ({ startCall }))
vi.mock('#client/calls/shared/useLeavingQuestion.ts', () => ({ useLeavingQuestion: () => async () => true }))
vi.mock('#client/chat/shared/openDirect.ts', () => ({ openDirect: async (email: string) => ({ id: `with ${email}` }) }))
vi.mock('#client/ui/people/loadMemberDirectory.ts', () => {
  const members = ['Sara Moradi', 'Sara Aydin', 'Ali Demir'].map(name => ({
    name,
    full_name: name,
    email: `${name.replace(' ', '.').toLowerCase()}@x.org`,
  }))
  return { loadMemberDirectory: async () => ({ members }) }
})

test('whoever asks their phone to call a colleague calls them, or says which one they mean', async () => {
  let leave = () => {}
  function Elsewhere() {
    const navigate = useNavigate()
    leave = () => void navigate('/Chat')
    return null
  }
  render(
    <AuthContext value={{ user: { email: 'ada@x.org' } } as Auth}>
      <MemoryRouter>
        <Elsewhere />
        <VoiceCall />
      </MemoryRouter>
    </AuthContext>,
  )
  async function ask(name: string) {
    await recordVoiceCallIntent({ name, via: 'siri', createdAt: Date.now() })
    act(leave)
  }
  const calls = (email: string) => ({ scopeId: `with ${email}`, invitees: [email], isVideo: false })
  await ask('Ali Demir')
  await vi.waitFor(() => expect(startCall.mock.calls).toMatchObject([[calls('ali.demir@x.org')]]))
  await ask('Sara')
  fireEvent.click(await screen.findByRole('combobox', { name: 'Whom do you want to call?' }))
  expect(screen.queryByRole('option', { name: /Ali/ })).toBeNull()
  fireEvent.click(screen.getByRole('option', { name: /Aydin/ }))
  fireEvent.click(screen.getByRole('button', { name: 'Call' }))
  await vi.waitFor(() => expect(startCall).toHaveBeenLastCalledWith(expect.objectContaining(calls('sara.aydin@x.org'))))
})
