import { act, fireEvent, render, screen, waitFor, within } from '@testing-library/react'
import { useState } from 'react'
import { MemoryRouter } from 'react-router'
import { expect, onTestFinished, test } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { rememberSessionUser } from '#client/core/session/sessionUser.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import Inbox from '#client/inbox/pages/Inbox.tsx'
import { AppDialogsProvider } from '#client/ui/feedback/AppDialogsProvider.tsx'
import { useLeaveQuestion } from '#client/ui/feedback/useLeaveQuestion.ts'
import type { Account } from '#common/account/session.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { InboxChange } from '#common/inbox/functions.ts'

const item = (id: string, title: string) =>
  ({
    id,
    title,
    message: 'It is time.',
    type: 'REMINDER',
    status: 'READ',
    told_at: '2026-12-01T08:00:00.000Z',
    created_date: '2026-12-01T08:00:00.000Z',
    record_revision: '1',
  }) as RecordOf<'InboxItem'>

function Answer() {
  const [isUnsent, setIsUnsent] = useState(false)
  useLeaveQuestion(isUnsent)
  return <button onClick={() => setIsUnsent(true)}>Write</button>
}

test('what holds an answer that has not been sent is put away only after a question, also by the tools of the list', async () => {
  const { transport } = httpClient
  const changed: string[][] = []
  httpClient.transport = async ({ url, data }) => {
    if (url === '/entities/InboxItem/filter')
      return { status: 200, data: { rows: [item('tea', 'Tea'), item('boat', 'Boat')], hasMore: false } }
    if (url !== '/functions/manageInboxItem') return new Promise(() => {})
    const { action, item_ids } = JSON.parse(data) as InboxChange
    changed.push([action, ...item_ids])
    const items = item_ids.map(id => ({ ...item(id, id), status: 'CLEARED', record_revision: '2' }))
    return { status: 200, data: { data: { items } } }
  }
  onTestFinished(() => {
    httpClient.transport = transport
  })
  const ada = { id: 'ada', email: 'ada@example.com' } as Account
  rememberSessionUser(ada)
  await act(async () =>
    render(
      <MemoryRouter>
        <AuthContext value={{ user: ada } as Auth}>
          <AppDialogsProvider>
            <Inbox />
            <Answer />
          </AppDialogsProvider>
        </AuthContext>
      </MemoryRouter>,
    ),
  )
  act(() => void window.dispatchEvent(new Event('beforeprint'))) // nothing is near the window here, but all is printed
  const rowOf = (title: string) => screen.getAllByRole('listitem').find(row => within(row).queryByText(title))!
  const clear = (title: string) => {
    fireEvent.pointerEnter(rowOf(title))
    fireEvent.click(within(rowOf(title)).getByRole('button', { name: 'Clear' }))
  }
  const answer = async (name: string) => {
    fireEvent.click(await screen.findByRole('button', { name }))
    await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
  }
  await act(async () => fireEvent.click(within(rowOf('Tea')).getByText('Tea')))
  fireEvent.click(screen.getByText('Write'))
  clear('Boat')
  await waitFor(() => expect(changed).toEqual([['clear', 'boat']]))

  clear('Tea')
  await answer('Stay here')
  fireEvent.keyDown(screen.getByRole('button', { name: 'More for Inbox' }), { key: 'Enter' })
  fireEvent.click(await screen.findByRole('menuitem', { name: 'Clear all read' }))
  await answer('Stay here')
  expect(changed).toEqual([['clear', 'boat']])
  clear('Tea')
  await answer('Leave')
  await waitFor(() =>
    expect(changed).toEqual([
      ['clear', 'boat'],
      ['clear', 'tea'],
    ]),
  )
})
