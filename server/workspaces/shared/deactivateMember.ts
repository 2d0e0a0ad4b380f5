import type { RecordOf } from '#common/core/records.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import type { Changing } from '#server/core/feature.ts'
import { findMachineKeysBy } from '#server/core/reach/machineKeys.ts'
import { inEachLanguage, notify } from '#server/notifications/shared/notify.ts'
import { textIn } from '#server/workspaces/copy.ts'
import { ownerStays } from '#server/workspaces/errors.ts'

/** Who owns a workspace stays the same until this change is over, and so do its members. */
export const takeMembers = (c: Changing, workspace: string) => waitForTurn(c.queries, `members of ${workspace}`)

/** Somebody other than the owner, whom nobody else removes or makes the owner until this is over. */
export async function takeMember(c: Changing, workspace: string, id: string): Promise<RecordOf<'WorkspaceMembership'>> {
  await takeMembers(c, workspace)
  const inside = c.systemIn(workspace)
  const membership = await inside.get('WorkspaceMembership', id)
  const { owner_email } = await inside.get('Workspace', workspace)
  if (membership.user_email === owner_email) throw ownerStays()
  return membership
}

/** Ends somebody's access at once. Their membership stays, so that their name stays on their work. */
export async function deactivateMember(c: Changing, workspace: string, membership: string) {
  const { status, user_email } = await takeMember(c, workspace, membership)
  if (status === 'active') {
    await tellOfInvitations(c, workspace, user_email)
    await tellOfKeys(c, workspace, user_email)
  }
  return c.systemIn(workspace).update('WorkspaceMembership', membership, { status: 'deactivated' })
}

/** Who owns the workspace, and what somebody was called who leaves it. */
async function findOwnerAndName(c: Changing, workspace: string, gone: string) {
  const { owner_email } = await c.systemIn(workspace).get('Workspace', workspace)
  const people = await findPeople(c.queries, [gone, owner_email])
  const findOne = (wanted: string) => people.find(({ email }) => email === wanted)
  return { owner: findOne(owner_email)?.id, name: findOne(gone)?.full_name || gone }
}

/** With somebody end the invitations that they have made. Those whom they have invited would find that out at a closed door. */
async function tellOfInvitations(c: Changing, workspace: string, host: string) {
  const invitations = await c.systemIn(workspace).list('WorkspaceInvite', { query: { created_by: host }, limit: 1000 })
  const open = invitations.filter(({ expires_at }) => Date.parse(expires_at) > Date.now())
  if (!open.length) return
  const invited = open.flatMap(({ user_email = [] }) => user_email)
  const names = invited.slice(0, 10).join(', ') + (invited.length > 10 ? ' …' : '')
  const { owner, name } = await findOwnerAndName(c, workspace, host)
  const to = c.caller.account || owner // programs remove people too
  if (!to) return
  await c.start(notify, {
    to: [to],
    event: 'approvals',
    type: 'INVITES_ENDED',
    title: inEachLanguage(language => textIn(language)('Invitations by {0} have ended', name)),
    message: inEachLanguage(language =>
      invited.length
        ? textIn(language)('Invite them again if they should still come: {0}', names)
        : textIn(language)('Whoever still has a link of theirs needs a new one.'),
    ),
    url: '/Members',
    workspace,
  })
}

/** So do the keys of programs that a former owner has made. Whatever still uses them would stop without a word. */
async function tellOfKeys(c: Changing, workspace: string, maker: string) {
  const names = await findMachineKeysBy(c.queries, workspace, maker)
  if (!names.length) return
  const { owner, name } = await findOwnerAndName(c, workspace, maker)
  if (!owner) return
  await c.start(notify, {
    to: [owner],
    event: 'approvals',
    type: 'KEYS_ENDED',
    title: inEachLanguage(language => textIn(language)('API keys by {0} have ended', name)),
    message: inEachLanguage(language =>
      textIn(language)('Make new ones for what still needs them: {0}', names.join(', ')),
    ),
    url: '/WorkspaceSettings?section=apiAccess',
    workspace,
  })
}
