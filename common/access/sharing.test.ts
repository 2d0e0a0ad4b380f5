/*
 * Pins down how shares turn into people: stored member lists, the directory, access inherited from
 * a private folder or space, and the words, paths and names that go with them. The functions get
 * plain records and are judged by what they return. The rows of the inheritance table share
 * `directory`, `teams`, `folder` and `grant`, so changing one of these shifts the expected result
 * of several rows.
 */
import { expect, test } from 'vitest'
import type { StoredGrant } from '#common/access/effectiveAccess.ts'
import { principalKey } from '#common/access/principals.ts'
import {
  accessLevelLabel,
  buildShareDirectory,
  defaultResourcePath,
  inheritedShareAccess,
  type ParentAccess,
  privateMemberEmails,
  resourceKindLabel,
  withoutTaskRecipient,
} from '#common/access/sharing.ts'
import { userDisplayName } from '#common/core/text/displayName.ts'

test('one person goes by one key, however it is written', () => {
  expect(principalKey('', ' Ada@Example.com ')).toBe('USER:ada@example.com')
  expect(principalKey('member', 'ada@example.com')).toBe('USER:ada@example.com')
})

test('whoever makes something private stays in it', () => {
  const emails = [' Bea', 'bea', '', 'cem']
  expect(privateMemberEmails({ is_private: true }, 'Ada', emails)).toEqual(['ada', 'bea', 'cem'])
  expect(privateMemberEmails({ is_private: true }, 'cem', emails)).toEqual(['bea', 'cem'])
  expect(privateMemberEmails({ is_private: false }, 'ada', emails)).toEqual(['bea', 'cem'])
})

test('a person is taken out of every list of a task', () => {
  const task = { allowed_user_emails: ['Ada', 'bea'], guest_emails: ['ada'], shared_with_emails: null }
  expect(withoutTaskRecipient(task, 'ada ')).toEqual({
    allowed_user_emails: ['bea'],
    guest_emails: [],
    shared_with_emails: [],
  })
})

test('the directory has everybody once, by the best name', () => {
  // Memberships are read before members and the first record of an address wins, so `Somebody
  // else` is passed over. The account in `users` still lends its id, name and picture, and the
  // membership its `role_id`. `m2` has no address and drops out.
  const memberships = [{ id: 'm1', user_email: 'Cem@x.org', role_id: 'r' }, { id: 'm2' }]
  const members = [
    { id: 'm1', email: 'cem@x.org', full_name: 'Somebody else' },
    { id: 'm3', email: 'ada@x.org' },
  ]
  const users = [{ id: 'u1', email: 'cem@x.org', full_name: 'Cem Kaya', image: 'cem.png' }]
  expect(buildShareDirectory(members, memberships, users)).toMatchObject([
    { id: 'm3', email: 'ada@x.org', full_name: 'ada@x.org' },
    { id: 'u1', user_email: 'cem@x.org', full_name: 'Cem Kaya', role_id: 'r', avatar_url: 'cem.png' },
  ])
})

const directory = buildShareDirectory(
  [{ email: 'ada', role_id: 'Lead' }, { email: 'bea', full_name: 'Bea Weiss' }, { email: 'cem' }],
  [],
  [],
)
/**
 * `T` here is `t` in the grant below, and `Bea` is `bea` in the directory: the rows hold only
 * while ids and addresses are compared regardless of case.
 */
const teams = [{ id: 'T', member_emails: ['Bea', 'cem'] }]
const folder = { id: 'f', is_private: true, member_emails: ['ada', 'dan'] }
const grant = (principal_type: string, principal_id: string, access_level: string): StoredGrant => ({
  entity_id: 'f',
  principal_type,
  principal_id,
  access_level,
})

// In the row with two entries for Bea, `workspace_people` gives EDIT and `people`, merged after
// it, VIEW, so `VIEW SPACE` remains; Cem is filtered out by `has_access: false`. An entry without
// a level, as in the row with `out`, is filled in as VIEW.
test.for<[string, Partial<ParentAccess>, Record<string, string>]>([
  ['the members of a folder edit', { folder }, { ada: 'EDIT FOLDER', dan: 'EDIT FOLDER' }],
  [
    'a denial of a team holds against the own grant of somebody in it',
    { folder, accesses: [grant('TEAM', 't', 'DENY'), grant('USER', 'bea', 'EDIT'), grant('', 'eve', 'comment')] },
    { ada: 'EDIT FOLDER', dan: 'EDIT FOLDER', eve: 'COMMENT FOLDER' },
  ],
  [
    'everybody sees it, and a role manages it',
    {
      folder: { ...folder, member_emails: [] },
      accesses: [grant('WORKSPACE', 'w', 'VIEW'), grant('ROLE', 'lead', 'MANAGE')],
    },
    { ada: 'MANAGE FOLDER', bea: 'VIEW FOLDER', cem: 'VIEW FOLDER' },
  ],
  [
    'a grant without a level gives nothing',
    { folder, accesses: [grant('USER', 'bea', '')] },
    { ada: 'EDIT FOLDER', dan: 'EDIT FOLDER' },
  ],
  [
    'the people of a private space come too, and the later of two entries counts',
    {
      folder,
      spaceSharing: {
        workspace_access: false,
        workspace_people: [
          { email: 'bea', has_access: true, access_level: 'EDIT' },
          { email: 'cem', has_access: false },
        ],
        people: [{ email: 'Bea', access_level: 'VIEW' }],
      },
    },
    { ada: 'EDIT FOLDER', bea: 'VIEW SPACE', dan: 'EDIT FOLDER' },
  ],
  [
    'those of an open space do not',
    { folder, spaceSharing: { workspace_access: true, people: [{ email: 'bea' }] } },
    { ada: 'EDIT FOLDER', dan: 'EDIT FOLDER' },
  ],
  [
    'whom the list leaves out',
    { spaceSharing: { space: { is_private: true }, people: [{ email: 'out' }, { email: 'bea' }] } },
    { bea: 'VIEW SPACE' },
  ],
  ['nobody, where the list is on its own', { folder, inheritsPrivateParent: false }, {}],
])('inherited access: %s', ([, parent, expected]) => {
  const inherited = inheritedShareAccess({ inheritsPrivateParent: true, ...parent }, directory, teams, ['Out'])
  const shown = [...inherited].map(([email, entry]) => [email, `${entry.access_level} ${entry.access_origin}`])
  // An extra person fails this as much as a missing one, so a name left out of a row says that
  // this person gets nothing, like `bea` and `cem` under the denial of their team.
  expect(Object.fromEntries(shown)).toEqual(expected)
})

test('kinds and levels have words in every language, and unknown ones too', () => {
  // The label is looked up among the levels of a space, which end at EDIT: `manage` falls back to
  // EDIT and so reads `Full edit`.
  expect(accessLevelLabel('manage', 'en')).toBe('Full edit')
  expect(accessLevelLabel(' view ', 'fa')).toBe('مشاهده')
  expect(resourceKindLabel('View', 'tr')).toBe('Düzen')
  expect([resourceKindLabel('Sketch', 'tr'), resourceKindLabel('', 'en')]).toEqual(['Sketch', 'Item'])
  // Unencoded, the `&` would end the id and begin another query parameter.
  expect(defaultResourcePath('List', 'a&b')).toBe('/ListView?list_id=a%26b')
  expect(defaultResourcePath('Sketch', '1')).toBe('/Sketch?id=1')
})

// The bare word `User` counts as no name. Falling back to exactly the given address matters to
// `nameOf`, which takes that result as a sign to try the next record.
test.for<[object, string]>([
  [{ first_name: 'Anna', last_name: 'Kraus', name: 'anna.kraus' }, 'Anna Kraus'],
  [{ name: 'anna', profile: { display_name: ' Anna\n K ' } }, 'Anna K'],
  [{ name: 'User' }, 'anna@x.org'],
  [{}, 'anna@x.org'],
])('the name of %o', ([user, expected]) => {
  expect(userDisplayName(user, 'anna@x.org')).toBe(expected)
})
