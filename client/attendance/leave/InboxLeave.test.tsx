import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import InboxLeave from '#client/attendance/leave/InboxLeave.slot.tsx'
import { httpClient } from '#client/core/http/httpClient.ts'
import { RequestError } from '#client/core/http/RequestError.ts'
import type { ServerAnswer } from '#client/core/http/sendByBrowser.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import { AppDialogsProvider } from '#client/ui/feedback/AppDialogsProvider.tsx'

test('whoever was asked for leave by somebody who has left reads that nobody waits for them, and need not try again', async () => {
  const answer = { status: 404, data: { code: 'NOT_FOUND' } } as ServerAnswer
  vi.spyOn(httpClient, 'request').mockRejectedValue(new RequestError('Not there', undefined, undefined, answer))
  const item = { type: 'ROLLCALL_LEAVE_REQUEST', metadata: { leave_request: 'trip' } }
  render(
    <MemoryRouter>
      <AuthContext value={{ user: { email: 'ada@example.com' } } as Auth}>
        <AppDialogsProvider>
          <InboxLeave item={item as never} words="Bea requested leave" close={() => {}} />
        </AppDialogsProvider>
      </AuthContext>
    </MemoryRouter>,
  )
  expect(await screen.findByText(/Nobody waits for you/)).toBeTruthy()
  expect(screen.queryByRole('button', { name: 'Try again' })).toBeNull()
})
