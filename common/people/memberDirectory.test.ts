import { expect, test } from 'vitest'
import { type DirectorySources, mergeMemberDirectory } from '#common/people/memberDirectory.ts'

const names = (sources: DirectorySources) => mergeMemberDirectory(sources).map(({ email, name }) => `${name} ${email}`)

test.each<[string, DirectorySources, string[]]>([
  ['who was only invited is no member', { memberships: [{ email: 'a@x.org', status: 'invited' }] }, []],
  [
    'who is in a team is one',
    { memberships: [{ email: 'a@x.org', status: 'invited' }], teams: [{ member_emails: ['a@x.org'] }, {}] },
    ['a@x.org a@x.org'],
  ],
  [
    'an address is one person, however it is written',
    { workspaceMembers: [{ user_email: ' A@X.org ' }], memberships: [{ email: 'a@x.org', status: ' Active ' }] },
    ['a@x.org a@x.org'],
  ],
  ['accounts alone make no members', { users: [{ email: 'a@x.org' }] }, []],
  [
    'the owner and oneself always belong to it',
    { ownerEmail: 'O@x.org', currentUser: { email: 'me@x.org' } },
    ['me@x.org me@x.org', 'o@x.org o@x.org'],
  ],
  [
    'people stand in the order of their names, and then of their addresses',
    {
      memberships: ['c@x.org', 'b@x.org', 'a@x.org'].map(email => ({ email })),
      users: [
        { email: 'b@x.org', full_name: 'Sara Moradi' },
        { email: 'c@x.org', full_name: 'Sara Moradi' },
        { email: 'a@x.org', profile: { full_name: 'Zoe Berg' } },
      ] as object[],
    },
    ['Sara Moradi b@x.org', 'Sara Moradi c@x.org', 'Zoe Berg a@x.org'],
  ],
])('%s', (_, sources, expected) => {
  expect(names(sources)).toEqual(expected)
})

test('each source adds what the others lack, and the later one wins', () => {
  const record = (fields: object) => ({ email: 'a@x.org', ...fields })
  const [ada] = mergeMemberDirectory({
    memberships: [record({ id: 'm', role_id: 'guest', photoUrl: '/old.png' })],
    workspaceMemberships: [record({ role_id: 'admin', is_interaction_member: true })],
    users: [record({ id: 'ada', first_name: 'Ada', last_name: 'Lovelace', avatar_url: '' })],
  })
  expect(ada).toEqual({
    id: 'ada',
    email: 'a@x.org',
    user_email: 'a@x.org',
    role_id: 'admin',
    name: 'Ada Lovelace',
    full_name: 'Ada Lovelace',
    display_name: 'Ada Lovelace',
    avatar_url: '/old.png',
    is_interaction_member: true,
  })
})
