import { act, fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { WorkspaceAccessContext } from '#client/core/access/useWorkspaceAccess.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import { AuthContext } from '#client/core/session/useAuth.ts'
import { openDraft } from '#client/email/compose/openDraft.ts'
import NativeEmailOutgoing from '#client/email/outgoing/NativeEmailOutgoing.tsx'
import OutgoingReader from '#client/email/outgoing/OutgoingReader.tsx'
import QueuedEmailNotice from '#client/email/outgoing/QueuedEmailNotice.tsx'
import { EmailPageContext } from '#client/email/shared/emailPage.tsx'
import { isShownInText } from '#common/email/compose/isShownInText.ts'
import { isOwnContentId } from '#common/email/read/contentIds.ts'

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

test('what a colleague may not send any more says so, and goes out in the name of another', async () => {
  const plan = { id: 'plan', filename: 'Plan.pdf', contentType: 'application/pdf', size: 9, file_url: '/plan' }
  const source = { sourceId: 'theirs', index: 0 }
  const pier = { id: 'pier', filename: 'pier.png', contentType: 'image/png', size: 9, contentId: 'pier', source }
  const email = {
    id: 'left',
    connectionId: 'box',
    state: 'BLOCKED',
    code: 'EMAIL_WRITER_LEFT',
    created_by: 'ben@example.com',
    subject: 'Re: Boats',
    text: 'Tomorrow',
    html: '<p>Tomorrow</p><blockquote><img src="cid:pier"></blockquote>',
    recipients: [{ role: 'TO', address: 'una@mail.test' }],
    attachments: [plan, pier],
    delivery: { mode: 'SCHEDULED', timeZone: 'Asia/Tehran' },
    notBefore: '2099-03-07T10:02:00.000Z',
    threadId: 'thread',
    references: ['<first@mail.test>', '<asked@mail.test>'],
  }
  vi.spyOn(window, 'fetch').mockResolvedValue(new Response())
  const mails = ['first', 'asked'].map(id => ({ id, parsed: { messageId: `<${id}@mail.test>` } }))
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => {
    if (url.includes('listBlindCopies')) return { data: { data: [{ role: 'BCC', address: 'cem@mail.test' }] } }
    if (url.includes('OutgoingEmail')) return { data: url.includes('left') ? email : [email] }
    if (url.includes('RetrievedMessage')) return { data: mails }
    return { data: url.includes('MailboxConnection') ? [{ id: 'box', kind: 'SHARED', address: 'box@mail.test' }] : [] }
  })
  const show = () =>
    render(
      <MemoryRouter>
        <AuthContext value={{ user: { email: 'ada@example.com' } } as never}>
          <WorkspaceAccessContext value={{ isOwner: true } as never}>
            <EmailPageContext value={{ mailboxId: 'box' } as never}>
              <OutgoingReader id="left" onClose={() => {}} />
            </EmailPageContext>
          </WorkspaceAccessContext>
        </AuthContext>
      </MemoryRouter>,
    )
  const { unmount } = show()
  await screen.findByText('Whoever has written this may not write from this mailbox any more.')
  expect(screen.getByRole('button', { name: 'Send in your name' })).toBeTruthy()
  const { content } = (await openDraft({ mailboxId: 'box', outgoingId: 'left' })).getSnapshot()
  expect(content).toMatchObject({
    subject: 'Re: Boats',
    text: 'Tomorrow',
    recipients: [
      { role: 'TO', address: 'una@mail.test' },
      { role: 'BCC', address: 'cem@mail.test' },
    ],
    attachments: [{ file_name: 'Plan.pdf', file_url: '/plan' }, { source }],
    reply: { sourceId: 'asked' },
    in_place_of: 'left',
    delivery: { mode: 'SCHEDULED', at: '2099-03-07T10:02:00.000Z', timeZone: 'Asia/Tehran' }, // no sooner than planned
  })
  // The editor keeps the place of a picture by an id that was given here.
  const [, picture] = content.attachments
  expect([isOwnContentId(picture!.content_id), isShownInText(picture!, content)]).toEqual([true, true])

  unmount()
  Object.assign(email, { takenOverBy: 'draft' })
  show()
  await screen.findByText('Taken over by a colleague')
  expect(screen.queryByRole('button', { name: 'Send in your name' })).toBeNull()
})

test('what may not have left goes out again if its author wants that, from the same address', async () => {
  const email = {
    id: 'lost',
    connectionId: 'box',
    state: 'UNKNOWN',
    created_by: 'ada@example.com',
    subject: 'Boats',
    fromAddress: 'sales@mail.test',
    recipients: [{ role: 'TO', address: 'una@mail.test' }],
    delivery: { mode: 'NOW' },
    notBefore: '2026-03-07T10:02:00.000Z',
  }
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url }) => {
    if (url.includes('listBlindCopies')) return { data: { data: [] } }
    if (url.includes('OutgoingEmail')) return { data: url.includes('lost') ? email : [email] }
    if (url.includes('SendingAlias'))
      return { data: [{ address: 'sales@mail.test', state: 'ACTIVE', expiresAt: '2099-01-01T00:00:00.000Z' }] }
    return { data: url.includes('MailboxConnection') ? [{ id: 'box', kind: 'SHARED', address: 'box@mail.test' }] : [] }
  })
  const show = (person: string) =>
    render(
      <MemoryRouter>
        <AuthContext value={{ user: { email: person } } as never}>
          <WorkspaceAccessContext value={{ isOwner: true } as never}>
            <EmailPageContext value={{ mailboxId: 'box' } as never}>
              <OutgoingReader id="lost" onClose={() => {}} />
            </EmailPageContext>
          </WorkspaceAccessContext>
        </AuthContext>
      </MemoryRouter>,
    )
  const { unmount } = show('ada@example.com')
  await screen.findByRole('button', { name: 'Edit and send again' })
  const { content } = (await openDraft({ mailboxId: 'box', outgoingId: 'lost' })).getSnapshot()
  expect(content).toMatchObject({ subject: 'Boats', from: 'sales@mail.test', in_place_of: 'lost' })
  unmount()
  show('ben@example.com')
  await screen.findByText('Submission unconfirmed')
  expect(screen.queryByRole('button', { name: /send/i })).toBeNull()
})

test('what has missed its time says so to its author, and leaves with one press', async () => {
  const email = {
    id: 'late',
    connectionId: 'box',
    state: 'BLOCKED',
    code: 'EMAIL_OUTDATED',
    created_by: 'ada@example.com',
    subject: 'Boats',
    recipients: [],
    delivery: { mode: 'SCHEDULED' },
    notBefore: '2026-03-07T10:02:00.000Z',
  }
  const request = vi.spyOn(httpClient, 'request')
  request.mockImplementation(async ({ url }) => ({ data: url.includes('OutgoingEmail') ? [email] : [] }))
  render(
    <MemoryRouter>
      <AuthContext value={{ user: { email: 'ada@example.com' } } as never}>
        <EmailPageContext value={{ mailboxId: 'box' } as never}>
          <OutgoingReader id="late" onClose={() => {}} />
        </EmailPageContext>
      </AuthContext>
    </MemoryRouter>,
  )
  await screen.findByText('It could not leave at its time, and may not fit any more.')
  await act(async () => fireEvent.click(screen.getByRole('button', { name: 'Send now' })))
  expect(request).toHaveBeenCalledWith(
    expect.objectContaining({ url: expect.stringContaining('sendOutgoingNow'), data: { outgoing_id: 'late' } }),
  )
})

test('what waits for somebody to look at it stands in the outbox until then', async () => {
  const email = {
    connectionId: 'box',
    recipients: [],
    attachments: [],
    delivery: { mode: 'SCHEDULED' },
    notBefore: '2026-03-07',
  }
  const emails = [
    { ...email, id: 'late', subject: 'Boats', state: 'BLOCKED' },
    { ...email, id: 'taken', subject: 'Piers', state: 'BLOCKED', takenOverBy: 'draft' },
  ]
  vi.spyOn(httpClient, 'request').mockImplementation(async asked => {
    const isAsked = asked.url.includes('OutgoingEmail') && JSON.stringify(asked).includes('BLOCKED')
    return { data: isAsked ? emails : [] }
  })
  render(
    <MemoryRouter>
      <AuthContext value={{ user: { email: 'ada@example.com' } } as never}>
        <EmailPageContext value={{ mailboxId: 'box' } as never}>
          <NativeEmailOutgoing />
        </EmailPageContext>
      </AuthContext>
    </MemoryRouter>,
  )
  fireEvent.click(screen.getByRole('button', { name: 'Outbox' }))
  const findRow = () => {
    act(() => void window.dispatchEvent(new Event('beforeprint'))) // which draws all of a list, also out of sight
    return screen.getByText('Boats')
  }
  await vi.waitFor(findRow)
  expect(screen.queryByText('Piers')).toBeNull()
})
