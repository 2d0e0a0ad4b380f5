import { expect, test } from 'vitest'
import calls from '#server/calls/feature.ts'
import chat from '#server/chat/feature.ts'
import type { Writes } from '#server/core/feature.ts'
import roles from '#server/roles/feature.ts'
import sharing from '#server/sharing/feature.ts'
import spaces from '#server/spaces/feature.ts'
import workspaces from '#server/workspaces/feature.ts'
import { openTestDoor } from '#tests/door.ts'

const { call, door } = await openTestDoor([calls, chat, roles, sharing, spaces, workspaces])
const asSystem = { account: 'ada', email: 'ada@example.com' }

async function ask(person: string, name: string, input: object) {
  const answer = await call(person, `POST /functions/${name}`, input)
  return answer.data ?? answer
}
const mail = (...names: string[]) => names.map(name => `${name}@example.com`)
const channelsOf = async (person: string) => {
  const { channels } = await ask(person, 'getChatChannels', {})
  return channels.flatMap(({ type, name }: { type: string; name: string }) => (type === 'TEAM' ? name : []))
}

test('who may manage teams makes and changes them, also two at once', async () => {
  expect(await ask('bea', 'createTeam', { name: 'Design' })).toBe('403 FORBIDDEN')
  await door.change(asSystem, c =>
    c.systemIn('workspace').update('WorkspaceMembership', 'member-bea', { permissions: ['teams.manage'] }),
  )
  const [one, other] = await Promise.all(
    ['ada', 'bea'].map(person => ask(person, 'createTeam', { name: 'Design', member_emails: mail(person) })),
  )
  expect(new Set([one.alias, other.alias])).toEqual(new Set(['design', 'design-2']))
  for (const input of [{ name: ' Ririda Managers ' }, { name: 'Strangers', member_emails: mail('una') }])
    expect(await ask('ada', 'createTeam', input)).toBe('400 WRONG_INPUT')

  const { id: team_id } = one
  await Promise.all([
    ask('ada', 'updateTeam', { team_id, members: { add: ['GIL@example.com'], remove: mail('ada') } }),
    ask('bea', 'updateTeam', { team_id, leaders: { add: mail('bea') }, name: 'Drawing' }),
  ])
  const read = async () => (await call('bea', 'POST /entities/Team/filter', { query: { id: team_id } }))[0]
  const { member_emails, ...rest } = await read()
  expect(member_emails.toSorted()).toEqual(mail('bea', 'gil'))
  expect(rest).toMatchObject({ name: 'Drawing', alias: one.alias, leader_emails: mail('bea') })
  await ask('ada', 'updateTeam', { team_id, members: { remove: mail('bea') } })
  expect(await read()).toMatchObject({ member_emails: mail('gil'), leader_emails: [] })
  expect(await call('ada', `PATCH /entities/Team/${team_id}`, { member_emails: [] })).toBe('403 FORBIDDEN')
})

test('the channel of a team is for its people alone, and goes and comes back with it', async () => {
  const { id: team_id } = await ask('ada', 'createTeam', { name: 'Crew', member_emails: mail('bea') })
  expect([await channelsOf('ada'), await channelsOf('bea')]).toEqual([
    expect.not.arrayContaining(['Crew']),
    expect.arrayContaining(['Crew']),
  ])
  await ask('ada', 'updateTeam', { team_id, name: 'Sailors', members: { add: mail('gil') } })
  expect(await channelsOf('gil')).toContain('Sailors')
  await ask('ada', 'deleteTeam', { team_id })
  expect(await channelsOf('gil')).not.toContain('Sailors')
  const [item] = await call('ada', 'POST /entities/TrashItem/filter', { query: { original_entity: 'Team' } })
  await call('ada', `POST /entities/TrashItem/${item.id}/restore`)
  expect(await channelsOf('gil')).toContain('Sailors')
})

test('who manages teams does not let themselves into what is shared with one', async () => {
  const { id: team_id } = await ask('ada', 'createTeam', { name: 'Board' })
  const join = () => ask('bea', 'updateTeam', { team_id, members: { add: mail('bea') } })
  const inside = <T>(work: (c: Writes) => Promise<T>) => door.change(asSystem, c => work(c.systemIn('workspace')))
  await inside(c => c.update('WorkspaceMembership', 'member-bea', { permissions: ['teams.manage'] }))
  const space = await inside(c => c.create('Space', { name: 'Salaries', is_private: true }))
  const grant = { entity_type: 'Space', entity_id: space.id, access_level: 'VIEW' } as const
  const { id } = await inside(c =>
    c.create('EntityAccess', { ...grant, principal_type: 'TEAM', principal_id: team_id }),
  )
  expect(await join()).toBe('403 TEAM_OPENS_MORE')
  await inside(c => c.remove('EntityAccess', id))
  expect(await join()).toMatchObject({ member_emails: mail('bea') })
})

test('a guest in a team comes along as far as their role allows, and mentions the team in its channel', async () => {
  const { id: team_id } = await ask('ada', 'createTeam', { name: 'Pilots', member_emails: mail('bea', 'gil') })
  const { id } = await call('ada', 'POST /entities/List', { name: 'Flights', space_id: 'studio', is_private: true })
  const list = { kind: 'List', id }
  await ask('ada', 'shareWith', { ...list, who: { type: 'TEAM', id: team_id }, level: 'MANAGE' })
  expect(await ask('bea', 'readOwnLevel', list)).toBe('MANAGE')
  expect(await ask('gil', 'readOwnLevel', list)).toBe('COMMENT')
  expect(await ask('gil', 'openToWorkspace', { ...list, isOpen: true })).toBe('403 FORBIDDEN')

  const { channels } = await ask('gil', 'getChatChannels', {})
  const { id: channelId } = channels.find((channel: { team_id?: string }) => channel.team_id === team_id)
  const bodyRich = `@[Pilots](mention:teams:${team_id}), ready?`
  await ask('gil', 'sendChatMessage', { client_request_id: 'ready', channelId, bodyRich })
  const inChannel = await ask('bea', 'getChatChannels', { channelIds: [channelId] })
  expect(inChannel.channels).toMatchObject([{ mention_count: 1 }])
  expect(await call('gil', 'GET /entities/Team')).toContainEqual(expect.objectContaining({ id: team_id }))
})

test('who is there for e-mail only hears nothing from the channel of their team', async () => {
  const { id: team_id } = await ask('ada', 'createTeam', { name: 'Post', member_emails: mail('ada', 'bea', 'gil') })
  const limit = (access_mode: 'FULL' | 'EMAIL_ONLY') =>
    door.change(asSystem, c => c.systemIn('workspace').update('WorkspaceMembership', 'member-bea', { access_mode }))
  await limit('EMAIL_ONLY')
  const { channels } = await ask('ada', 'getChatChannels', {})
  const { id: channelId } = channels.find((channel: { team_id?: string }) => channel.team_id === team_id)
  const bodyRich = `@[Post](mention:teams:${team_id}) has come`
  await ask('ada', 'sendChatMessage', { client_request_id: 'post', channelId, bodyRich })
  const query = { channel_id: channelId }
  const countMentions = (person: string) =>
    door.change(asSystem, async c => (await c.systemIn('workspace', person).list('ChatMention', { query })).length)
  expect([await countMentions('gil'), await countMentions('bea')]).toEqual([1, 0])
  await limit('FULL')
})
