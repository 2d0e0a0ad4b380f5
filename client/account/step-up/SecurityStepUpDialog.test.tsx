/*
 * Plays the whole step-up conversation against a small server in memory that takes the place of
 * the HTTP client's transport. A request to /safe is refused until the right code has been
 * verified, which makes the rendered dialog ask for one. Every test gets a new server and a new
 * dialog, and the real transport is put back afterwards. The recorded calls show what was asked of
 * the server, and how often.
 */
import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { SecurityStepUpDialog } from '#client/account/step-up/SecurityStepUpDialog.tsx'
import { httpClient, request } from '#client/core/http/httpClient.ts'
import { RequestError } from '#client/core/http/RequestError.ts'
import type { PreparedRequest } from '#client/core/http/sendByBrowser.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'

/**
 * One method is available and the other is not, so a single rendering shows both an enabled and a
 * disabled button.
 */
const challenge = {
  challengeToken: 'challenge',
  channel: 'email',
  methods: [
    { channel: 'email', maskedDestination: 'a•••@example.com', available: true },
    { channel: 'sms', maskedDestination: '•••12', available: false },
  ],
  sent: false,
}

/** A server that asks for the code 123456 before it opens the safe. */
function createServer() {
  // Each call to /verify sets this anew, so a wrong code after a right one would close the safe
  // again.
  let isVerified = false
  const calls: string[] = []
  return {
    calls,
    async answer(config: PreparedRequest) {
      const path = config.url!
      const body = JSON.parse(config.data ?? '{}')
      calls.push(path)
      // A status of 300 or more is thrown with its response attached, because the picker reads the
      // wait from the error's response.
      const reply = (data: object, status = 200) => {
        const response = { data, status }
        if (status < 300) return response
        throw new RequestError('Refused', 'ERR_BAD_REQUEST', config, response)
      }
      if (path.endsWith('/step-up')) return reply(challenge)
      // The current call is already in the list when it is counted: the first sending finds 1 and
      // is refused, the second finds 2 and succeeds.
      if (path.endsWith('/send'))
        return calls.filter(each => each === path).length > 1
          ? reply({ sent: true, maskedDestination: 'a•••@example.com', resendAfterSeconds: 60 })
          : reply({ code: 'CODE_TOO_SOON', message: 'Please wait.', resendAfterSeconds: 1 }, 403)
      if (path.endsWith('/verify')) {
        isVerified = body.code === '123456'
        return isVerified ? reply({}) : reply({ code: 'WRONG_CODE', message: 'That is not it.' }, 403)
      }
      // Any other path echoes its body once verified, which is how each change can be told apart
      // by its gold.
      return isVerified ? reply(body) : reply({ code: 'STEP_UP_REQUIRED', message: 'A code, please.' }, 403)
    },
  }
}

beforeAll(() => import('#client/account/step-up/StepUpQuestion.tsx')) // loading it takes a while here

/**
 * Taken before beforeEach replaces it, so that afterEach has the real one to restore.
 */
const { transport } = httpClient
let server: ReturnType<typeof createServer>
beforeEach(() => {
  server = createServer()
  httpClient.transport = config => server.answer(config)
  // Says yes to every media query, the one for reduced motion included.
  vi.stubGlobal('matchMedia', () => ({ matches: true }))
  render(
    <AuthContext value={{ user: { id: 'ada' } } as Auth}>
      <SecurityStepUpDialog />
    </AuthContext>,
  )
})
afterEach(() => {
  httpClient.transport = transport
  vi.unstubAllGlobals()
})

const codeField = () => screen.getByLabelText<HTMLInputElement>('Verification code')
const type = (code: string) => fireEvent.change(codeField(), { target: { value: code } })

test('a sensitive change waits for the code, and then goes on by itself', async () => {
  // Two changes are refused together to show that they share one question; the count of /step-up
  // calls at the end proves it.
  const changes = [1, 2].map(gold => request('POST', '/safe', { gold }))
  const email = await screen.findByRole<HTMLButtonElement>('button', { name: /^Email/ })
  expect(screen.getByRole<HTMLButtonElement>('button', { name: /Delivery unavailable/ }).disabled).toBe(true)
  expect(screen.queryByLabelText('Verification code')).toBeNull() // none is on its way yet

  fireEvent.click(email)
  expect((await screen.findByRole('alert')).textContent).toBe('Please wait.')
  screen.getByText('Resend or switch method in 1s')
  // The button comes back when the one-second countdown from the refusal has run out.
  await waitFor(() => expect(email.disabled).toBe(false))
  fireEvent.click(email)
  await screen.findByText(/Code sent to/)
  await waitFor(() => expect(document.activeElement).toBe(codeField()))

  // These are Persian digits for 654321, which is a wrong code.
  type('۶۵۴۳۲۱')
  fireEvent.submit(codeField().form!)
  await screen.findByText('That is not it.')
  await waitFor(() => expect(codeField().value).toBe(''))
  // Looked for a second time because the message must outlast the emptying of the field.
  screen.getByText('That is not it.')

  // The pattern in otpFromPastedText takes 123 456 as 123456 and passes over 2026, which has only
  // four digits.
  fireEvent.paste(codeField(), { clipboardData: { getData: () => 'Your code is 123 456. Bye, 2026' } })
  fireEvent.submit(codeField().form!)
  expect(await Promise.all(changes)).toEqual([{ gold: 1 }, { gold: 2 }])
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
  expect(server.calls.filter(path => path.endsWith('/step-up'))).toHaveLength(1)
})

test('whoever closes the question gives the change up', async () => {
  // The catch is attached at once, so the rejection becomes a plain value to compare.
  const outcome = request('POST', '/safe', {}).catch((error: Error) => error.message)
  fireEvent.click(await screen.findByRole('button', { name: 'Close' }))
  expect(await outcome).toBe('Security verification cancelled')
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
  // One call means that the refused change was not sent again.
  expect(server.calls.filter(path => path === '/safe')).toHaveLength(1)
})
