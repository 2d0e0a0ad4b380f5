import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { ConversationCall } from '#client/chat/conversation/ConversationCall.tsx'
import { httpClient } from '#client/core/http/httpClient.ts'
import { type Auth, AuthContext } from '#client/core/session/useAuth.ts'
import { AppDialogsProvider } from '#client/ui/feedback/AppDialogsProvider.tsx'
import type { Conversation } from '#common/chat/functions.ts'

test('a colleague can be called from their conversation until they have deleted their account', () => {
  vi.spyOn(httpClient, 'request').mockResolvedValue({ data: [] })
  const channel = { id: 'two', type: 'DM', member_emails: ['ada@example.com', 'bea@example.com'] } as Conversation
  const at = (is_read_only: boolean) => (
    <MemoryRouter>
      <AuthContext value={{ user: { email: 'ada@example.com' } } as Auth}>
        <AppDialogsProvider>
          <ConversationCall channel={{ ...channel, is_read_only }} />
        </AppDialogsProvider>
      </AuthContext>
    </MemoryRouter>
  )
  const { rerender } = render(at(false))
  expect(screen.getAllByRole('button').length).toBeGreaterThan(0)
  rerender(at(true))
  expect(screen.queryAllByRole('button')).toEqual([])
})
