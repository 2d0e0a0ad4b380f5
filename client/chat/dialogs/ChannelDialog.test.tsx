import { act, fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'
import { ChannelDialog } from '#client/chat/dialogs/ChannelDialog.tsx'
import type { Conversation } from '#common/chat/functions.ts'

const updateChatChannel = vi.hoisted(() => vi.fn<(change: object) => Promise<object>>(async () => ({})))
const createChatChannel = vi.hoisted(() =>
  vi.fn<(channel: object) => Promise<object>>(() => Promise.reject(new Error('Not now'))),
)
vi.mock('#client/chat/data.ts', async actual => ({
  ...(await actual<object>()),
  updateChatChannel,
  createChatChannel,
}))
vi.mock('#client/core/session/useAuth.ts', async actual => ({
  ...(await actual<object>()),
  useAuth: () => ({ user: { email: 'ada@x.org' } }),
}))
vi.mock('#client/core/access/useWorkspaceAccess.ts', () => ({ useWorkspaceAccess: () => ({ may: () => true }) }))
const people = ['ada', 'bea', 'cem'].map(id => ({
  id,
  email: `${id}@x.org`,
  name: id,
  full_name: id,
  avatar_url: null,
}))
vi.mock('#client/ui/people/useMemberDirectory.ts', () => ({
  useMemberDirectory: () => ({ members: people, teams: [{ id: 'crew', name: 'Crew' }], isLoading: false }),
}))

const asFarAs = (member_emails: string[]) =>
  ({
    id: 'garden',
    name: 'Garden',
    type: 'GROUP',
    is_private: true,
    created_by: 'ada@x.org',
    workspace_id: 'w',
    member_emails,
  }) as Conversation

test('settings of a channel leave alone what somebody else has changed meanwhile', async () => {
  const dialog = (members: string[]) => <ChannelDialog channel={asFarAs(members)} close={() => {}} />
  const { rerender } = render(dialog(['ada@x.org', 'bea@x.org']), { wrapper: MemoryRouter })
  fireEvent.change(screen.getByLabelText('Topic'), { target: { value: 'Roses' } })
  rerender(dialog(['ada@x.org', 'cem@x.org']))
  await act(async () => fireEvent.click(screen.getByRole('button', { name: 'Save' })))
  expect(updateChatChannel).toHaveBeenLastCalledWith({ channelId: 'garden', topic: 'Roses' })

  fireEvent.click(screen.getByRole('checkbox', { name: 'Crew' }))
  await act(async () => fireEvent.click(screen.getByRole('button', { name: 'Save' })))
  const access = { isPrivate: true, memberEmails: ['ada@x.org', 'cem@x.org'], accessTeamIds: ['crew'] }
  expect(updateChatChannel).toHaveBeenLastCalledWith({ channelId: 'garden', topic: 'Roses', ...access })
})

test('a group is for those who were chosen alone', async () => {
  render(<ChannelDialog isGroup close={() => {}} />, { wrapper: MemoryRouter })
  expect(screen.queryByRole('switch')).toBeNull()
  fireEvent.change(screen.getByLabelText('Group name'), { target: { value: 'Lunch' } })
  await act(async () => fireEvent.click(screen.getByRole('button', { name: 'Create' })))
  const wanted = { name: 'Lunch', isPrivate: true, memberEmails: ['ada@x.org'] }
  expect(createChatChannel).toHaveBeenCalledWith(expect.objectContaining(wanted))
})
