import { act, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { AuthContext } from '#client/core/session/useAuth.ts'
import NativeEmailOutgoing from '#client/email/outgoing/NativeEmailOutgoing.tsx'
import QueuedEmailNotice from '#client/email/outgoing/QueuedEmailNotice.tsx'
import { EmailPageContext } from '#client/email/shared/emailPage.tsx'

const reason = 'Receiving works, but the server for sending does not take this name and password.'

test('a mail that its server does not let out says why, in the list and in the notice after sending', async () => {
  const email = {
    id: 'mail',
    connectionId: 'box',
    state: 'QUEUED',
    code: 'EMAIL_SENDING_REFUSED',
    subject: 'Boats',
    recipients: [{ role: 'TO', address: 'ben@mail.test' }],
    attachments: [],
    delivery: { mode: 'NOW' },
    notBefore: '2026-03-07T10:02:00.000Z',
    created_date: '2026-03-07T10:01:50.000Z',
  }
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => ({
    data: url?.includes('OutgoingEmail') ? [email] : [],
  }))
  render(
    <MemoryRouter>
      <AuthContext value={{ user: { email: 'ada@example.com' } } as never}>
        <EmailPageContext value={{ mailboxId: 'box' } as never}>
          <NativeEmailOutgoing />
          <QueuedEmailNotice messageId="mail" onClose={() => {}} />
        </EmailPageContext>
      </AuthContext>
    </MemoryRouter>,
  )
  await screen.findByText(reason)
  act(() => void window.dispatchEvent(new Event('beforeprint'))) // which draws all of a list, also out of sight
  expect(screen.getAllByText(reason)).toHaveLength(2)
  expect(screen.queryByText(/Sends after/)).toBeNull()
  expect(screen.getByRole('link', { name: 'Open outgoing' })).toBeTruthy()
})
