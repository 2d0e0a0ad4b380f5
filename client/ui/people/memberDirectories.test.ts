import { expect, test } from 'vitest'
import { createMemberDirectories } from '#client/ui/people/memberDirectories.ts'
import { mergeMemberDirectory } from '#common/people/memberDirectory.ts'

test('all who show the people of a workspace share one list, which follows what others change', async () => {
  let name = 'Ada'
  let loads = 0
  const directories = createMemberDirectories(async () => {
    loads++
    if (!name) throw new Error('No connection')
    const members = mergeMemberDirectory({ memberships: [{ email: 'a@x.org', id: '1' }], users: [person()] })
    return { members, colleagues: members, everybody: members, teams: [] }
  })
  const person = () => ({ email: 'a@x.org', full_name: name })
  const { subscribe, getSnapshot } = directories.open('studio')
  const names = () => getSnapshot().members.map(member => member.name)
  const stops = [subscribe(() => {}), directories.open('studio').subscribe(() => {})]
  await expect.poll(names).toEqual(['Ada'])
  expect(loads).toBe(1)

  name = 'Ada Lovelace'
  for (const entity of ['Task', 'User', 'Team'] as const) directories.hear({ entity, workspaceId: 'studio' })
  directories.hear({ entity: 'User', workspaceId: 'kitchen' })
  await expect.poll(names).toEqual(['Ada Lovelace'])
  expect(loads).toBe(2)

  name = ''
  directories.hear({ entity: 'User', workspaceId: null })
  await expect.poll(() => getSnapshot().error?.message).toBe('No connection')
  expect(names()).toEqual(['Ada Lovelace'])
  name = 'Ada King'
  directories.reconnect({ isComplete: true })
  await expect.poll(names).toEqual(['Ada King'])

  for (const stop of stops) stop()
  name = 'Countess'
  directories.hear({ entity: 'User', workspaceId: 'studio' })
  expect(loads).toBe(4)
  subscribe(() => {})
  await expect.poll(names).toEqual(['Countess'])
})
