import { afterEach, expect, test, vi } from 'vitest'
import { nativeCompanySso, nativeSsoCallback } from '#client/account/sign-on/nativeSso.ts'
import { authService } from '#client/core/session/authService.ts'

afterEach(() => {
  vi.restoreAllMocks()
  delete window.riridaShell
})

const value = 'v'.repeat(43)

test.each([
  [`ririda://app/auth/callback?state=mine#ririda_sso=${value}`, value],
  [`ririda://app/auth/callback?state=other#ririda_sso=${value}`, 'Invalid sign-in return.'],
  [`ririda://app:80/auth/callback?state=mine#ririda_sso=${value}`, 'Invalid sign-in return.'],
  [`ririda://ada@app/auth/callback?state=mine#ririda_sso=${value}`, 'Invalid sign-in return.'],
  [`https://app/auth/callback?state=mine#ririda_sso=${value}`, 'Invalid sign-in return.'],
  ['nowhere', 'Invalid sign-in return.'],
  [`ririda://app/auth/callback?state=mine#ririda_sso=${value}v`, 'Sign-in did not return a valid session.'],
  ['ririda://app/auth/callback?state=mine', 'Sign-in did not return a valid session.'],
])('%s hands back %s', (address, outcome) => {
  const take = () => {
    try {
      return nativeSsoCallback(address, 'mine')
    } catch (error) {
      return (error as Error).message
    }
  }
  expect(take()).toBe(outcome)
})

test('on a phone only the attempt itself can take up the session', async () => {
  const start = vi.spyOn(authService, 'startSso').mockResolvedValue({ authorizationUrl: 'https://login.example' })
  const exchange = vi.spyOn(authService, 'exchangeHandoff').mockResolvedValue({} as never)
  const authenticate = async () => ({ url: `${start.mock.calls[0]![0].return_url}#ririda_sso=${value}` })
  window.riridaShell = { platform: 'ios', plugins: { RiridaAuthentication: { authenticate } } } as never
  await nativeCompanySso('ada@example.com', 'en')
  const [[taken, verifier]] = exchange.mock.calls as [[string, string]]
  const digest = new Uint8Array(await crypto.subtle.digest('SHA-256', new TextEncoder().encode(verifier)))
  expect(taken).toBe(value)
  expect(start.mock.calls[0]![0].native_code_challenge).toBe(Buffer.from(digest).toString('base64url'))
})
