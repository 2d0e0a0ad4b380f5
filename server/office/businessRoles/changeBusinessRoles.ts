import type { InputOf } from '#common/core/functions.ts'
import { groupBy } from '#common/core/groupBy.ts'
import type { RecordOf } from '#common/core/records.ts'
import {
  type BusinessRole,
  businessRoleName,
  businessRolesOf,
  isAppointedByOwner,
  SYSTEMS_PROCEDURES_HEAD,
  TEAM_LEAD,
} from '#common/office/businessRoles/businessRoles.ts'
import type * as functions from '#common/office/businessRoles/functions.ts'
import { suggestUnitCode } from '#common/office/units.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import { forbidden, notFound, wrongInput } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { inEachLanguage, notify } from '#server/notifications/shared/notify.ts'
import { textIn } from '#server/office/businessRoles/copy.ts'
import { holderNotAMember, postHeld } from '#server/office/errors.ts'
import { takePosts } from '#server/office/shared/takePosts.ts'

type Input<Name extends keyof typeof functions> = InputOf<(typeof functions)[Name]>

const all = { limit: 100_000 }

async function takeRoles(c: Changing) {
  await takePosts(c)
  const stored = await c.asSystem.list('BusinessRoleDefinition', all)
  return { stored, roles: businessRolesOf(stored) }
}

async function takeRole(c: Changing, role_key: string) {
  const { stored, roles } = await takeRoles(c)
  const role = roles.find(each => each.role_key === role_key)
  if (!role) throw notFound()
  return { role, record: stored.find(each => each.role_key === role_key) }
}

/** "Chief of Staff" -> CHIEF_OF_STAFF, unless another one has this key. */
function keyFor(name: string, taken: readonly BusinessRole[]) {
  const codes = taken.map(({ role_key }) => ({ code: role_key.replaceAll('_', '-') }))
  return suggestUnitCode(name, codes).replaceAll('-', '_')
}

export async function createDefinition(input: Input<'createBusinessRoleDefinition'>, c: Changing) {
  const { roles } = await takeRoles(c)
  return c.asSystem.create('BusinessRoleDefinition', { ...input, role_key: keyFor(input.name, roles) })
}

export async function updateDefinition({ base, ...input }: Input<'updateBusinessRoleDefinition'>, c: Changing) {
  const { role, record } = await takeRole(c, input.role_key)
  if (role.role_key === SYSTEMS_PROCEDURES_HEAD) throw forbidden()
  const { scope_type } = role
  return record
    ? c.asSystem.update('BusinessRoleDefinition', record.id, input, base)
    : c.asSystem.create('BusinessRoleDefinition', { ...input, scope_type })
}

export async function deleteDefinition({ role_key }: { role_key: string }, c: Changing) {
  const { role, record } = await takeRole(c, role_key)
  if (role.is_protected || !record) throw forbidden()
  const assignments = await c.asSystem.list('BusinessRoleAssignment', { query: { role_key }, ...all })
  const holders = await findMembers(
    c,
    assignments.map(({ user_email }) => user_email),
  )
  if (holders.length) throw postHeld()
  for (const { id } of assignments) await c.asSystem.remove('BusinessRoleAssignment', id)
  await c.asSystem.remove('BusinessRoleDefinition', record.id)
  return {}
}

const findMembers = (c: Changing, emails: string[]) =>
  c.asSystem.list('WorkspaceMembership', { query: { user_email: emails, status: 'active' }, ...all })

/** The business role of a post, whose holder the caller may choose. */
async function takePost(c: Changing, { role_key, scope_id }: Input<'deleteBusinessRole'>) {
  const { role } = await takeRole(c, role_key)
  if (role_key === TEAM_LEAD || role_key === SYSTEMS_PROCEDURES_HEAD)
    throw wrongInput('Who leads a team is set in the team, and who heads Systems and Procedures in the organization.')
  if (isAppointedByOwner(role_key) && !c.caller.isOwner) throw forbidden()
  if (role.scope_type === 'TEAM') await c.asSystem.get('Team', scope_id)
  else if (scope_id) throw wrongInput('This business role is there once for the whole workspace.')
  return role
}

export async function appoint({ source, ...post }: Input<'createBusinessRole'>, c: Changing) {
  const { scope_type } = await takePost(c, post)
  if (!(await findMembers(c, [post.user_email])).length) throw holderNotAMember()
  const [known] = await c.asSystem.list('BusinessRoleAssignment', { query: post })
  return known ?? c.asSystem.create('BusinessRoleAssignment', { ...post, scope_type, source })
}

export async function dismiss(post: Input<'deleteBusinessRole'>, c: Changing) {
  await takePost(c, post)
  for (const { id } of await c.asSystem.list('BusinessRoleAssignment', { query: post }))
    await c.asSystem.remove('BusinessRoleAssignment', id)
  return {}
}

/**
 * Whoever works there no more holds no business role, also when they come back one day: they have left, are guests or have only their email. The
 * owner hears what is vacant, and may appoint a guest on purpose.
 */
export async function dismissLeavers(members: RecordOf<'WorkspaceMembership'>[], c: Changing) {
  const { workspace } = c.caller
  const query = { user_email: members.map(({ user_email }) => user_email) }
  const left = await c.asSystem.list('BusinessRoleAssignment', { query, ...all })
  if (!left.length) return
  for (const { id } of left) await c.asSystem.remove('BusinessRoleAssignment', id)
  const roles = businessRolesOf(await c.asSystem.list('BusinessRoleDefinition', all))
  const { owner_email } = await c.asSystem.get('Workspace', workspace)
  const people = await findPeople(c.queries, [owner_email, ...left.map(({ user_email }) => user_email)])
  const owner = people.find(({ email }) => email === owner_email)
  if (!owner) return
  for (const [gone, held] of groupBy(left, ({ user_email }) => user_email)) {
    const who = people.find(({ email }) => email === gone)?.full_name || gone
    const vacant = roles.filter(({ role_key }) => held.some(each => each.role_key === role_key))
    await c.start(notify, {
      to: [owner.id],
      event: 'approvals',
      type: 'BUSINESS_ROLES_VACANT',
      title: inEachLanguage(language => textIn(language)('{0} no longer holds these business roles', who)),
      message: inEachLanguage(language => vacant.map(role => businessRoleName(role, language)).join(', ')),
      url: '/OfficeAutomation?tab=roles',
      workspace,
    })
  }
}
