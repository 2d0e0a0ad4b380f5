import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test } from 'vitest'
import CallEventBubble from '#client/calls/shared/CallEventBubble.tsx'
import { httpClient } from '#client/core/http/httpClient.ts'
import { setActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import type { CallEvent } from '#common/chat/records.ts'

test('what people wrote to each other in a call can be read where the call took place', async () => {
  const row = { id: 'one', call_id: 'call', user_email: 'ada', text: 'See https://example.com/plan' }
  setActiveWorkspaceId('here')
  httpClient.transport = async () => ({ status: 200, data: { rows: [row], hasMore: false, next: null } })
  const event: CallEvent = {
    id: 'call',
    is_video: false,
    outcome: 'COMPLETED',
    duration_ms: 5000,
    emails: ['ada', 'bea'],
    has_chat: true,
  }
  render(<CallEventBubble event={event} isMine nameOf={email => `${email}!`} />)
  const chat = screen.getByText('Meeting chat').closest('details')!
  chat.open = true
  fireEvent(chat, new Event('toggle'))
  await screen.findByRole('link', { name: 'https://example.com/plan' })
  expect(screen.getByRole('group').textContent).toContain('ada! See')
})
