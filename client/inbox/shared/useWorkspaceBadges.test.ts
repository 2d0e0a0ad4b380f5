import { renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { useWorkspaceBadges } from '#client/inbox/shared/useWorkspaceBadges.ts'

const [garden, kitchen] = ['garden', 'kitchen'].map(id => ({ id, name: id }))
vi.mock('#client/inbox/useInboxItems.ts', () => ({ useUnreadCounts: () => ({ rows: {} }) }))
vi.mock('#client/chat/shared/conversations.ts', () => ({
  useConversations: () => ({
    conversations: [
      { workspace_id: 'garden', unread_count: 1 },
      {
        workspace_id: 'garden',
        unread_count: 1,
        interaction: { sender_workspace: garden, receiver_workspace: kitchen },
      },
      { workspace_id: null, unread_count: 1 },
    ],
  }),
}))

test('what two workspaces share is new in both', () => {
  const { result } = renderHook(useWorkspaceBadges)
  expect(result.current).toMatchObject({ garden: { chat: 2 }, kitchen: { chat: 1 } })
})
