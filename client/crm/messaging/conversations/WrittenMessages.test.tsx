import { fireEvent, render, screen, waitFor, within } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { AuthContext } from '#client/core/session/useAuth.ts'
import { WrittenMessages } from '#client/crm/messaging/conversations/WrittenMessages.tsx'
import { AppDialogsProvider } from '#client/ui/feedback/AppDialogsProvider.tsx'
import type { ConversationChannel, MessageState } from '#common/crm/messaging/conversations/records.ts'

function show(channel: ConversationChannel, state: MessageState) {
  const sent: unknown[] = []
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url, data }) => {
    if (url?.includes('sendCrmMessageAgain')) sent.push(data)
    return { data: { data: { capabilities: {} } } }
  })
  const written = { authorship: 'STAFF', body: 'It leaves today.', state, created_by: 'ada@example.com' }
  const message = { ...written, id: `${channel} ${state}`, created_date: '2026-03-07T12:10:00Z' } as never
  render(
    <MemoryRouter>
      <AuthContext value={{ user: { email: 'ada@example.com', timezone: 'UTC' } } as never}>
        <AppDialogsProvider>
          <WrittenMessages channel={channel} messages={[message]} canChange />
        </AppDialogsProvider>
      </AuthContext>
    </MemoryRouter>,
  )
  return sent
}

test.each<[ConversationChannel, MessageState, isOffered: boolean]>([
  ['TELEGRAM', 'NOT_SUBMITTED', true],
  ['TELEGRAM', 'UNDELIVERABLE', true],
  ['TELEGRAM', 'ACCEPTED', false],
  ['SMS', 'REJECTED', true],
  // It leaves from another line instead.
  ['SMS', 'NOT_SUBMITTED', false],
])('what was written on %s and is %s can be sent again: %s', (channel, state, isOffered) => {
  show(channel, state)
  expect(!!screen.queryByRole('button', { name: 'Send again' })).toBe(isOffered)
})

test('whoever sends again what may have arrived is asked before', async () => {
  const sent = show('TELEGRAM', 'UNKNOWN')
  fireEvent.click(screen.getByRole('button', { name: 'Send again' }))
  const question = await screen.findByRole('dialog')
  expect(question.textContent).toContain('The customer may have got this already. Send it again?')
  expect(sent).toEqual([])
  fireEvent.click(within(question).getByRole('button', { name: 'Send again' }))
  await waitFor(() => expect(sent).toEqual([{ message_id: 'TELEGRAM UNKNOWN' }]))
})
