import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { recordStore } from '#client/core/data/records.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import { AuthContext } from '#client/core/session/useAuth.ts'
import { CrmPageContext } from '#client/crm/foundation/shared/crmPage.ts'
import CrmEmailInbox from '#client/crm/messaging/mail/CrmEmailInbox.tsx'
import { AppDialogsProvider } from '#client/ui/feedback/AppDialogsProvider.tsx'

test.each([
  ['Receiving is paused', { state: 'PAUSED' }, {}, 'Automatic receive settings'],
  ['Disconnected', { state: 'DISABLED' }, { disconnectedAt: '2026-03-07T10:00:00Z' }, 'Mailbox connections'],
])('older mails do not look like the newest ones: %s', async (title, status, more, way) => {
  recordStore.clear()
  const mailbox = { id: `box ${title}`, name: 'Shop', address: 'shop@example.com', selectedFolders: ['INBOX'], ...more }
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => {
    if (url.includes('readReceiveStatus')) return { data: { data: { canConfigure: true, ...status } } }
    return { data: url.includes('/MailboxConnection/') ? [mailbox] : [] }
  })
  render(
    <MemoryRouter>
      <AuthContext value={{ user: { id: 'ada' } } as never}>
        <AppDialogsProvider>
          <CrmPageContext value={{ section: 'email' } as never}>
            <CrmEmailInbox />
          </CrmPageContext>
        </AppDialogsProvider>
      </AuthContext>
    </MemoryRouter>,
  )
  await screen.findByText(title)
  expect(screen.getByRole('button', { name: way })).toBeTruthy()
})
