import { renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { useConversationMembers } from '#client/chat/details/useConversationMembers.ts'
import type { Conversation } from '#common/chat/functions.ts'

vi.mock('#client/ui/people/useMemberDirectory.ts', () => {
  const zoe = { email: 'zoe@partner.org', is_interaction_member: true }
  const members = [{ email: 'ada@x.org' }, { email: 'bea@x.org' }, { email: 'gil@x.org', is_intern: true }, zoe]
  return { useMemberDirectory: () => ({ members, teams: [{ id: 'partner', member_emails: [zoe.email] }] }) }
})

test.for<[string, Partial<Conversation>, string]>([
  ['an open channel: all who work here', { type: 'GROUP', created_by: 'ada@x.org' }, 'ada bea'],
  ['a private one: those whom it names', { type: 'GROUP', created_by: 'ada@x.org', is_private: true }, 'ada'],
  [
    'that with a partner: the people of both',
    { type: 'TEAM', is_private: true, member_emails: ['bea@x.org'], access_team_ids: ['partner'] },
    'bea zoe',
  ],
])('readers of %s', ([, channel, expected]) => {
  const { members } = renderHook(() => useConversationMembers(channel as Conversation)).result.current
  expect(members.map(({ email }) => email.split('@')[0]).join(' ')).toBe(expected)
})
