import type { RecordOf } from '#common/core/records.ts'
import { someNames } from '#common/core/text/someNames.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import type { Changing } from '#server/core/feature.ts'
import { endKeysBy, findKeyMakers, findOpenKeysBy } from '#server/core/reach/machineKeys.ts'
import { inEachLanguage, notify } from '#server/notifications/shared/notify.ts'
import { textIn } from '#server/workspaces/copy.ts'
import { ownerStays } from '#server/workspaces/errors.ts'
import { endInvitations, findStanding } from '#server/workspaces/shared/invitations.ts'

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
export async function deactivateMember(
  c: Changing,
  workspace: string,
  membership: string,
  ended_by: RecordOf<'WorkspaceMembership'>['ended_by'] = null,
) {
  const { status, user_email } = await takeMember(c, workspace, membership)
  const inside = c.systemIn(workspace)
  const leave = () => inside.update('WorkspaceMembership', membership, { status: 'deactivated', ended_by })
  if (status !== 'active') return leave()
  return withLosses(c, workspace, [user_email], leave)
}

/** Who owns the workspace, and what somebody was called who leaves it. */
export async function findOwnerAndName(c: Changing, workspace: string, gone: string) {
  const { owner_email } = await c.systemIn(workspace).get('Workspace', workspace)
  const people = await findPeople(c.queries, [gone, owner_email])
  const findOne = (wanted: string) => people.find(({ email }) => email === wanted)
  return { owner: findOne(owner_email)?.id, name: findOne(gone)?.full_name || gone }
}

/**
 * Makes a change after which some may do less. With that end invitations and API keys that they have made, for good: those whom they have
 * invited, and what uses the keys, would find it out at a closed door, and others take their place.
 */
export async function withLosses<Result>(
  c: Changing,
  workspace: string,
  hosts: string[],
  change: () => Promise<Result>,
) {
  const inside = c.systemIn(workspace)
  const findKeys = () => Promise.all(hosts.map(host => findOpenKeysBy(c.queries, workspace, host)))
  const keys = await findKeys()
  const made = await inside.list('WorkspaceInvite', { query: { created_by: hosts }, limit: 10_000 })
  const before = await findStanding(c, workspace, made)
  const result = await change()
  const after = new Set(await findStanding(c, workspace, before))
  const open = new Set((await findKeys()).flat().map(({ id }) => id))
  const left = await inside.list('WorkspaceMembership', {
    query: { user_email: hosts, status: 'deactivated' },
    limit: 10_000,
  })
  for (const [at, host] of hosts.entries()) {
    const hasLeft = left.some(({ user_email }) => user_email === host)
    const isTheirs = ({ created_by }: RecordOf<'WorkspaceInvite'>) => created_by === host
    const ended = before.filter(each => isTheirs(each) && !after.has(each))
    await endInvitations(c, workspace, hasLeft ? made.filter(isTheirs) : ended)
    if (ended.length) await tellOfEnded(c, workspace, host, ended)
    const closed = keys[at]!.filter(({ id }) => !open.has(id))
    const ids = closed.map(({ id }) => id)
    if (hasLeft) await endKeysBy(c.queries, workspace, host)
    else if (ids.length) await endKeysBy(c.queries, workspace, host, ids)
    const names = closed.map(({ name }) => name)
    if (names.length) await tellOfKeys(c, workspace, host, names)
  }
  return result
}

/** The same for a change of roles, after which many may do less. */
export async function withLossesOfAll<Result>(c: Changing, workspace: string, change: () => Promise<Result>) {
  const invites = await c.systemIn(workspace).list('WorkspaceInvite', { limit: 1000 })
  const makers = await findKeyMakers(c.queries, workspace)
  const hosts = new Set([...invites.map(({ created_by }) => created_by), ...makers])
  return withLosses(c, workspace, [...hosts], change)
}

async function tellOfEnded(c: Changing, workspace: string, host: string, ended: RecordOf<'WorkspaceInvite'>[]) {
  const invited = ended.flatMap(({ user_email = [] }) => user_email)
  const names = someNames(invited)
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

async function tellOfKeys(c: Changing, workspace: string, maker: string, names: string[]) {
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
