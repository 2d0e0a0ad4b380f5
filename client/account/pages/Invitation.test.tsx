import { act, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, onTestFinished, test, vi } from 'vitest'
import Invitation from '#client/account/pages/Invitation.tsx'
import { httpClient } from '#client/core/http/httpClient.ts'
import { RequestError } from '#client/core/http/RequestError.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'

vi.mock('#client/core/navigation/signInTransfer.ts', () => ({ signInTransferUrl: () => 'https://login.one.test/Sso' }))
vi.mock('#client/account/sign-in/SignInTransfer.tsx', () => ({ default: () => 'on the way to the sign-in' }))

test.each([
  ['nobody', null],
  ['somebody else', { id: 'ada', email: 'ada@example.com' }],
])('where %s is signed in at the host of an app, people join where they sign in for all of them', async (_, user) => {
  const { transport } = httpClient
  onTestFinished(() => void (httpClient.transport = transport))
  httpClient.transport = async config => {
    const data = { recipientEmail: 'bea@example.com', hasAccount: true, workspace: { id: 'studio', name: 'Studio' } }
    if (config.method === 'GET') return { status: 200, data }
    throw new RequestError('no', undefined, config, { status: 403, data: { code: 'OTHER_ACCOUNT' } })
  }
  await act(async () =>
    render(
      <AuthContext value={{ user } as Auth}>
        <MemoryRouter>
          <Invitation token="one" />
        </MemoryRouter>
      </AuthContext>,
    ),
  )
  expect(await screen.findByText('on the way to the sign-in')).toBeTruthy()
})
