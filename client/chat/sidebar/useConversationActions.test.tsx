import { renderHook } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { useConversationActions } from '#client/chat/sidebar/useConversationActions.ts'
import type { Conversation } from '#common/chat/functions.ts'

const confirm = vi.hoisted(() => vi.fn<(question: { description: string }) => Promise<boolean>>(async () => false))
vi.mock('#client/ui/kit/useAppDialogs.ts', () => ({ useAppDialogs: () => ({ confirm }) }))

test.each([
  ['a channel', null, 3, true],
  ['a section in which people have written', 'SUBJECT', 3, true],
  ['a section that only holds channels', 'SUBJECT', 0, false],
] as const)('whoever deletes %s knows what goes with it', async (_, channel_kind, last_message_number, hasMessages) => {
  const { result } = renderHook(() => useConversationActions(), { wrapper: MemoryRouter })
  await result.current.remove({ id: 'garden', name: 'Garden', channel_kind, last_message_number } as Conversation)
  expect(confirm.mock.lastCall![0].description.includes('and its messages')).toBe(hasMessages)
})
