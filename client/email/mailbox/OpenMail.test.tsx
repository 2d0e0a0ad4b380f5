import { setTimeout } from 'node:timers/promises'
import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { beforeAll, expect, test, vi } from 'vitest'
import { type CurrentAccess, WorkspaceAccessContext } from '#client/core/access/useWorkspaceAccess.ts'
import { recordStore } from '#client/core/data/records.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import { AuthContext } from '#client/core/session/useAuth.ts'
import { OpenMail, preloadReader } from '#client/email/mailbox/OpenMail.tsx'
import '#client/email/read/NativeEmailSourceReader.tsx'
import { EmailPageContext } from '#client/email/shared/emailPage.tsx'
import { AppDialogsProvider } from '#client/ui/feedback/AppDialogsProvider.tsx'

// It is there when people come to their mail.
beforeAll(async () => {
  preloadReader()
  await setTimeout(10)
})

test.each([
  ['PERSONAL', 'the next one opens', 'openNext'],
  ['SHARED', 'none opens, which would be read for everybody', 'close'],
])('after a mail of a %s mailbox is filed away, %s', async (kind, _, next) => {
  recordStore.clear()
  const parsed = { from: [], to: [], cc: [], replyTo: [], review: [], references: [], attachments: [] }
  const locations = [{ kind: 'ORIGINAL', id: 'mail', folderId: 'inbox', path: 'INBOX', seen: true }]
  const mail = {
    id: 'mail',
    connectionId: 'box',
    threadId: 'thread',
    unreadIn: [],
    locations,
    parsed: { ...parsed, subject: 'Lamp', text: 'Hello' },
  }
  const records: Record<string, object[]> = { RetrievedMessage: [mail], MailboxConnection: [{ id: 'box', kind }] }
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => {
    if (url.includes('readOriginalEmail')) return { data: { data: mail } }
    if (url.includes('/functions/')) return { data: { data: {} } }
    return { data: records[url.split('/entities/')[1]!.split('/')[0]!] ?? [] }
  })
  const went: string[] = []
  const page = { open: () => {}, close: () => went.push('close'), openNext: () => went.push('openNext') }
  render(
    <MemoryRouter>
      <AuthContext value={{ user: { id: 'ada', email: 'ada@example.com' } } as never}>
        <WorkspaceAccessContext value={{ isOwner: true } as CurrentAccess}>
          <AppDialogsProvider>
            <EmailPageContext value={page as never}>
              <OpenMail email={{ mailboxId: 'box', messageId: 'mail' }} />
            </EmailPageContext>
          </AppDialogsProvider>
        </WorkspaceAccessContext>
      </AuthContext>
    </MemoryRouter>,
  )
  fireEvent.click(await screen.findByRole('button', { name: 'Archive on server' }))
  expect(went).toEqual([next])
})
