import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { DestinationDialog } from '#client/chat/shared/DestinationDialog.tsx'

const channel = (id: string, workspace_name: string, name = 'General') => ({
  id,
  name,
  workspace_name,
  type: 'GROUP',
  workspace_id: 'garden',
  created_date: '2026-01-01',
})
const somebody = (email: string) => ({ email, name: 'Sara Moradi' })
vi.mock('#client/chat/shared/conversations.ts', () => ({
  useConversations: () => ({
    conversations: [
      channel('one', 'Kitchen'),
      channel('two', 'Garden'),
      channel('roses', 'Garden', 'Roses'),
      { ...channel('news', 'Garden', 'News'), writer_emails: ['bea@x.org'] },
      { ...channel('abroad', 'Elsewhere', 'Board'), writer_emails: ['bea@x.org'], workspace_id: 'other' },
      { ...channel('own', 'Garden', 'Own news'), writer_emails: ['ada@x.org'] },
      { ...channel('old', 'Garden', 'Old'), is_read_only: true },
      { ...channel('dm', ''), type: 'DM', otherParticipant: { email: 'sara@x.org', full_name: 'Sara Moradi' } },
    ],
  }),
}))
vi.mock('#client/core/session/useAuth.ts', () => ({ useAuth: () => ({ user: { email: 'ada@x.org' } }) }))
vi.mock('#client/ui/people/useMemberDirectory.ts', () => ({
  useMemberDirectory: () => ({ members: [somebody('sara@x.org'), somebody('moradi@x.org')] }),
}))

const access = vi.hoisted(() => ({ canManageSpaces: false }))
vi.mock('#client/core/access/useWorkspaceAccess.ts', () => ({ useWorkspaceAccess: () => access }))
vi.mock('#client/core/session/useActiveWorkspaceId.ts', () => ({ useActiveWorkspaceId: () => 'garden' }))

test.each([
  [false, ['Own news']],
  [true, ['News', 'Own news']],
])('nothing is sent to where only others write (with the right to manage spaces: %s)', (canManageSpaces, wanted) => {
  access.canManageSpaces = canManageSpaces
  render(<DestinationDialog title="Forward to" send={async () => {}} onClose={() => {}} />)
  const rooms = ['News', 'Board', 'Own news', 'Old']
  expect(rooms.filter(name => screen.queryByRole('option', { name }))).toEqual(wanted)
})

test('channels and people of one name are told apart, and found by what does so', () => {
  render(<DestinationDialog title="Forward to" send={async () => {}} onClose={() => {}} />)
  const all = [
    /General ?Kitchen$/,
    /General ?Garden$/,
    /Roses$/,
    /Sara Moradi ?sara@x.org$/,
    /Sara Moradi ?moradi@x.org$/,
  ]
  for (const name of all) screen.getByRole('option', { name })
  fireEvent.change(screen.getByRole('combobox'), { target: { value: 'general gard' } })
  expect(screen.getAllByRole('option')).toEqual([screen.getByRole('option', { name: all[1] })])
})
