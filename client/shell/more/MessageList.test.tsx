/*
 * Renders the real MessageList over mocked hooks and reads the titles of its rows. The mocked
 * records still go through the real `fits`, so the query that the component builds is tested as
 * well.
 */
import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import { MessageList } from '#client/shell/more/MessageList.tsx'
import { type Shell, ShellContext } from '#client/ui/frame/ShellContext.ts'
import { fits, type Search } from '#common/core/search.ts'

const user = { id: 'ada', email: 'ada@x.org' }
/**
 * `more` is spread last, so a message can replace a default, as the fifth does with its channel.
 */
const said = (id: string, more: object) => ({
  id,
  channel_id: 'team',
  sender_id: 'bea@x.org',
  created_date: '2030',
  ...more,
})
const messages = [
  said('1', { body_text: 'Hello' }),
  said('2', { body_text: '', deleted_at: '2030' }),
  said('3', { body_text: '', message_type: 'CALL_EVENT', call: { is_video: true } }),
  said('4', { body_text: '', attachments: [{}, {}] }),
  said('5', { body_text: 'Buy my coins', channel_id: 'stranger' }),
]
// Vitest hoists these mocks above the imports. `messages` is read only when the hook runs, by
// which time it has its value.
vi.mock('#client/core/data/useRecords.ts', () => ({
  useRecords: (_: string, search: Search) => ({ records: messages.filter(each => fits(each, search)) }),
}))
// The second conversation is a pending request from somebody else, which is what hides the words
// of message 5.
vi.mock('#client/chat/shared/conversations.ts', () => ({
  useConversations: () => ({
    conversations: [
      { id: 'team', name: 'Team', type: 'GROUP' },
      { id: 'stranger', name: 'Una', type: 'DM', request_state: 'pending', requested_by_id: 'una' },
    ],
  }),
}))
vi.mock('#client/ui/people/usePersonOf.ts', () => ({ usePersonOf: () => (email: string) => ({ email, name: email }) }))

test('each message is called what it is, without deleted ones and the words of strangers', () => {
  render(
    <AuthContext value={{ user } as Auth}>
      <ShellContext value={{ user, workspace: null } as Partial<Shell> as Shell}>
        <MemoryRouter>
          <MessageList />
        </MemoryRouter>
      </ShellContext>
    </AuthContext>,
  )
  const titles = screen.getAllByRole('link').map(link => link.querySelector('.more-row-title')?.textContent)
  // Five messages give four titles: the deleted one is missing, and the request stands in for 'Buy
  // my coins'.
  expect(titles).toEqual(['Hello', 'Video call', '2 files', 'Message request'])
})
