/*
 * Checks what the server makes of a person from workspace, membership and role: the level they
 * hold, whether they own the place, their permissions and the names by which grants reach them.
 * Most cases depend on the order of the early returns in `standingOf`: owner, not joined, e-mail
 * alone, role gone, outsider, and last the ordinary member.
 */
import { expect, test } from 'vitest'
import { hasPermission } from '#common/access/permissions.ts'
import { type Standing, standingOf } from '#common/access/standing.ts'

const workspace = { owner_email: 'Olga@Example.com' }
const role = (rest: object) => ({ id: 'r', permissions: [], ...rest })

type Expected = Pick<Standing, 'standing' | 'isOwner'> | null

// Two kinds of nothing are told apart: `null` for somebody who does not belong here, and
// `standing: null` for somebody who does but holds no level. The owner's row has an empty status,
// e-mail alone and a guest role at once, each of which would decide the case if ownership were not
// asked first.
test.for<[string, object, object | null, Expected]>([
  ['a member edits', {}, role({ role_type: 'member' }), { standing: 'EDIT', isOwner: false }],
  ['whoever manages people manages places', {}, role({ permissions: ['*'] }), { standing: 'MANAGE', isOwner: false }],
  ['the name of a role gives nothing', {}, role({ name: 'Owner' }), { standing: 'EDIT', isOwner: false }],
  ['a guest', {}, role({ role_type: 'GUEST' }), { standing: null, isOwner: false }],
  ['a guest by membership', { member_type: 'guest' }, role({}), { standing: null, isOwner: false }],
  ['an intern', {}, role({ permissions: ['intern.restricted'] }), { standing: null, isOwner: false }],
  ['somebody whose role is gone', {}, null, { standing: null, isOwner: false }],
  ['somebody who has left', { status: 'deactivated' }, role({ permissions: ['*'] }), null],
  ['an invitation that waits', { status: 'pending' }, role({}), null],
  [
    'the owner, whatever else the records say',
    { user_email: 'olga@example.com', status: '', access_mode: 'EMAIL_ONLY' },
    role({ role_type: 'guest' }),
    { standing: 'MANAGE', isOwner: true },
  ],
])('%s', ([, membership, heldRole, expected]) => {
  const held = { user_email: 'ada@example.com', status: 'active', role_id: 'r', ...membership }
  const found = standingOf({ workspace, membership: held, role: heldRole as ReturnType<typeof role> | null })
  expect(found && { standing: found.standing, isOwner: found.isOwner }).toEqual(expected)
})

test('a permission of the person counts over that of the role', () => {
  // The person's permissions are spread after those of the role, so `false` replaces the role's
  // `true`. No managing permission is left, hence EDIT, while `git` stays untouched.
  const membership = { user_email: 'ada', status: 'active', role_id: 'r', permissions: { 'members.manage': false } }
  const found = standingOf({ workspace, membership, role: role({ permissions: ['members.manage', 'git'] }) })
  expect(found).toMatchObject({ standing: 'EDIT', permissions: { 'members.manage': false, git: true } })
})

test.for([
  [{}, { preset: 'guest', permissions: ['tasks.view', '*'] }],
  [{ permissions: ['*'] }, { preset: 'guest', permissions: ['tasks.view'] }],
  [{ member_type: 'intern' }, { preset: 'admin', permissions: ['*'] }],
  // What somebody was given before they became a guest.
  [{ permissions: ['automations.manage', 'members.manage'] }, { preset: 'guest', permissions: ['tasks.view'] }],
])('nobody from outside may do what is for members, whatever their records say: %o', ([membership, heldRole]) => {
  const held = { user_email: 'gil@example.com', status: 'active', role_id: 'r', ...membership }
  const { permissions } = standingOf({ workspace, membership: held, role: role(heldRole!) })!
  // `forGuests` strikes these keys by their prefix and the star by name. A star left standing
  // would grant all four. `email.read` is also what `completed` gives to members, which outsiders
  // must never reach.
  for (const key of ['crm.access', 'email.read', 'members.manage', 'automations.manage'])
    expect(hasPermission(permissions, key)).toBe(false)
})

test('a membership for e-mail leaves no name by which anything could be shared', () => {
  // Neither the star of the role nor the team `t` may come through: this branch returns a fixed
  // set of permissions and no principals, not even the person's own address.
  const membership = { user_email: 'ada', status: 'active', role_id: 'r', access_mode: 'EMAIL_ONLY' }
  const found = standingOf({ workspace, membership, role: role({ permissions: ['*'] }), teams: ['t'] })
  expect(found).toMatchObject({ standing: null, principals: [] })
  expect(found?.permissions).not.toHaveProperty('*')
})
