import { mayOperate, type OperatorRole } from '#common/access/operators.ts'
import { standingOf } from '#common/access/standing.ts'
import { canDoMore } from '#common/workspaces/canDoMore.ts'
import { mailPasswordLink } from '#server/console/shared/passwordMail.ts'
import { createAccount, findAccount, listColleagues } from '#server/core/accounts/accounts.ts'
import { noPassword } from '#server/core/accounts/passwords.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { PLATFORM } from '#server/core/platform.ts'
import type { ListedAccount } from '#server/core/reach/customers.ts'
import type { Settings } from '#server/core/settings.ts'

/** Whoever runs the platform too is left to its owner, and whom the deployment itself names to nobody. */
export const mayChangeAccount = (
  role: OperatorRole | null,
  { email, status, operatorRole }: Pick<ListedAccount, 'email' | 'status' | 'operatorRole'>,
  { PLATFORM_ADMINS }: Settings,
) =>
  mayOperate(role, 'manageAccounts') &&
  status !== 'DEACTIVATED' &&
  !PLATFORM_ADMINS.includes(email) &&
  (!operatorRole || role === 'owner')

/** The account with this address, or a new one that its owner opens with a link in their mail. */
export async function findOrCreateAccount(c: Changing, { email, full_name }: { email: string; full_name?: string }) {
  const known = await findAccount(c.queries, email)
  if (known) return { id: known.id, isNew: false }
  const id = await createAccount(c.queries, { email, password: noPassword, full_name, made_in: PLATFORM })
  await mailPasswordLink(c, id, 'newAccount')
  return { id, isNew: true }
}

/**
 * The roles with which a new account can be put into a workspace from outside. Until somebody has entered that, it is being set
 * up for its people. From then on a newcomer sees nothing there that is not shared with them: more is for the workspace to give.
 */
export async function listOfferedRoles(c: Reading | Changing, id: string, { STAFF_WORKSPACE }: Settings) {
  const inside = c.systemIn(id)
  const [workspace, roles, people] = await Promise.all([
    inside.get('Workspace', id),
    inside.list('Role', { sort: 'name' }),
    listColleagues(c.queries, id),
  ])
  if (id === STAFF_WORKSPACE || !people.some(({ has_logged_in }) => has_logged_in)) return roles
  return roles.filter(role => {
    const membership = { user_email: '', role_id: role.id, status: 'active' }
    const newcomer = standingOf({ workspace, role, membership })
    return !!newcomer && !newcomer.standing && !canDoMore(newcomer, { standing: null, permissions: {} })
  })
}
