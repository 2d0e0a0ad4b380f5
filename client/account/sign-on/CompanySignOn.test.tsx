import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import { CompanySignOn } from '#client/account/sign-on/CompanySignOn.tsx'
import { httpClient } from '#client/core/http/httpClient.ts'
import { AuthProvider } from '#client/core/session/AuthProvider.tsx'
import { accessTokenStore } from '#client/core/session/sessionStore.ts'
import { useAuth } from '#client/core/session/useAuth.ts'

const { transport } = httpClient
afterEach(() => {
  httpClient.transport = transport
  localStorage.clear()
  delete window.riridaShell
})

test('whoever signs on with their company on a phone takes the place of whoever was there, whose session ends', async () => {
  const asked: string[] = []
  let back = ''
  httpClient.transport = async ({ url, data: sent }) => {
    asked.push(url)
    if (url === '/auth/sso/start') back = JSON.parse(sent as string).return_url
    const id = url === '/auth/handoff/exchange' ? 'bea' : 'ada'
    const user = { id, email: `${id}@example.com` }
    const activity = { lastActivityAt: new Date().toISOString(), idleLimitMs: 3_600_000 }
    const data = { available: true, authorizationUrl: 'https://login.example', user, activity, token: `${id} 1` }
    return { status: 200, data }
  }
  const authenticate = async () => ({ url: `${back}#ririda_sso=${'v'.repeat(43)}` })
  window.riridaShell = { platform: 'ios', plugins: { RiridaAuthentication: { authenticate } } } as never
  await accessTokenStore.set('ada 1')
  const Person = () => <output>{useAuth().user?.id}</output>
  const leave = vi.fn<() => Promise<void>>(async () => {})
  const goOn = vi.fn<() => void>()
  render(
    <AuthProvider>
      <Person />
      <CompanySignOn
        readEmail={() => 'bea@example.com'}
        onWrongEmail={() => {}}
        onFailure={problem => expect(problem).toBeUndefined()}
        beforeCommit={leave}
        onSignedIn={goOn}
      />
    </AuthProvider>,
  )
  await screen.findByText('ada')
  fireEvent.click(await screen.findByRole('button', { name: 'Company sign-on' }))
  await screen.findByText('bea')
  await waitFor(() => expect(asked).toContain('/auth/sessions/end'))
  expect([leave, goOn].map(({ mock }) => mock.calls.length)).toEqual([1, 1])
})
