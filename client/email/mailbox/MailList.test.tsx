import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { AuthContext } from '#client/core/session/useAuth.ts'
import { MailList } from '#client/email/mailbox/MailList.tsx'
import { EmailPageContext } from '#client/email/shared/emailPage.tsx'
import { AppDialogsProvider } from '#client/ui/feedback/AppDialogsProvider.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { ReceiveStatus } from '#common/email/receiving/functions.ts'

const ignore = () => {}

/** Shows an empty folder of a mailbox that is received so. */
function show(status: Partial<ReceiveStatus>, { path = 'INBOX', mailbox = {} } = {}) {
  const answer = { state: 'READY', canConfigure: true, ...status }
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => ({
    data: url?.includes('readReceiveStatus') ? { data: answer } : [],
  }))
  const page = { openSection: ignore } as never
  const draw = (search?: string) => (
    <MemoryRouter>
      <AuthContext value={{ user: { id: 'ada' } } as never}>
        <AppDialogsProvider>
          <EmailPageContext value={page}>
            <MailList
              view={{ connectionId: 'box', view: path === 'INBOX' ? 'INBOX' : 'ALL', folderId: path }}
              mailbox={
                {
                  id: 'box',
                  selectedFolders: ['INBOX'],
                  verifiedFolders: ['INBOX', 'Spam'],
                  ...mailbox,
                } as RecordOf<'MailboxConnection'>
              }
              folderPath={path}
              isSent={false}
              folderNames={new Map()}
              folderUses={new Map()}
              search={search}
              setSearch={ignore}
              open={ignore}
              noteShown={ignore}
              leaveLabel={ignore}
            />
          </EmailPageContext>
        </AppDialogsProvider>
      </AuthContext>
    </MemoryRouter>
  )
  const { rerender } = render(draw())
  return (search?: string) => rerender(draw(search))
}

test.for<[string, Parameters<typeof show>, string | null]>([
  ['Nothing waits for you', [{}], null],
  ['Receiving is paused', [{ state: 'PAUSED', code: 'EMAIL_REFUSED' }], 'Mailbox connections'],
  ['Receiving is paused', [{ state: 'PAUSED' }], 'Automatic receive settings'],
  ['Receiving is paused', [{ state: 'PAUSED', canConfigure: false }], null],
  ['This folder is not received.', [{}, { path: 'Spam' }], 'Choose folders to receive'],
  ['This folder is not received.', [{ canConfigure: false }, { path: 'Spam' }], null],
  ['This folder is not received.', [{}, { mailbox: { selectedFolders: [] } }], 'Choose folders to receive'],
  ['Disconnected', [{ state: 'DISABLED' }, { mailbox: { disconnectedAt: '2026-03-07' } }], 'Mailbox connections'],
])('an empty folder says "%s" where that is so', async ([title, shown, way]) => {
  show(...shown)
  expect(await screen.findByRole('heading', { name: title })).toBeTruthy()
  const ways = screen.queryAllByRole('button', { name: /connections|settings|Choose folders/ })
  expect(ways.map(({ textContent }) => textContent)).toEqual(way ? [way] : [])
})

test('whoever searches finds mails without a star too', async () => {
  const search = show({})
  fireEvent.click(await screen.findByRole('button', { name: 'Starred' }))
  search('')
  search()
  expect(screen.getByRole('button', { name: 'All' }).getAttribute('aria-pressed')).toBe('true')
})
