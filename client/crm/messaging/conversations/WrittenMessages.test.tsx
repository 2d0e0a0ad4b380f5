import { fireEvent, render, screen, waitFor } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { AuthContext } from '#client/core/session/useAuth.ts'
import { WrittenMessages } from '#client/crm/messaging/conversations/WrittenMessages.tsx'
import { AppDialogsProvider } from '#client/ui/feedback/AppDialogsProvider.tsx'
import type { ConversationChannel, MessageState } from '#common/crm/messaging/conversations/records.ts'

test.each<[ConversationChannel, MessageState, isOffered: boolean, isAsked: boolean]>([
  ['TELEGRAM', 'NOT_SUBMITTED', true, false],
  ['TELEGRAM', 'UNDELIVERABLE', true, false],
  ['TELEGRAM', 'UNKNOWN', true, true],
  ['TELEGRAM', 'ACCEPTED', false, false],
  ['SMS', 'REJECTED', true, false],
  ['SMS', 'NOT_SUBMITTED', false, false],
])('on %s, what is %s can be sent again: %s, after a question: %s', async (channel, state, isOffered, isAsked) => {
  const sent: unknown[] = []
  vi.spyOn(httpClient, 'request').mockImplementation(async ({ url, data }) => {
    if (url?.includes('sendCrmMessageAgain')) sent.push(data)
    return { data: { data: { capabilities: {} } } }
  })
  const message = {
    id: `${channel} ${state}`,
    authorship: 'STAFF',
    body: 'It leaves today.',
    state,
    created_by: 'ada@example.com',
  }
  render(
    <MemoryRouter>
      <AuthContext value={{ user: { email: 'ada@example.com', timezone: 'UTC' } } as never}>
        <AppDialogsProvider>
          <WrittenMessages
            channel={channel}
            messages={[{ ...message, created_date: '2026-03-07T12:10:00Z' } as never]}
            canChange
          />
        </AppDialogsProvider>
      </AuthContext>
    </MemoryRouter>,
  )
  const offer = screen.queryByRole('button', { name: 'Send again' })
  expect(!!offer).toBe(isOffered)
  if (!offer) return
  fireEvent.click(offer)
  if (isAsked) {
    const question = await screen.findByRole('dialog')
    expect(question.textContent).toContain('The customer may have got this already. Send it again?')
    expect(sent).toEqual([])
    fireEvent.click([...question.querySelectorAll('button')].find(({ textContent }) => textContent === 'Send again')!)
  }
  await waitFor(() => expect(sent).toEqual([{ message_id: message.id }]))
})
