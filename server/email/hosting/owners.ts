import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type * as functions from '#common/email/hosting/functions.ts'
import { forbidden, stale, wrongInput } from '#server/core/errors.ts'
import type { Changing, Followed, Reading } from '#server/core/feature.ts'
import { textIn } from '#server/email/hosting/copy.ts'
import { newsOfQuarantine } from '#server/email/policies/settleQuarantine.ts'
import { tellOwner } from '#server/email/policies/tellOwner.ts'
import { managesMailboxes } from '#server/email/setup/mailboxes.ts'
import { findLeftByTeams } from '#server/email/shared/findLeftByTeams.ts'
import { listEmailUsers, usersOfMailbox } from '#server/email/shared/usersOfMailbox.ts'
import { settleForAll } from '#server/inbox/shared/settleForAll.ts'
import { inEachLanguage } from '#server/notifications/shared/notify.ts'

type Resource = RecordOf<'HostedResource'>

/** Whoever reads a mailbox can look after its rules. An address whose mailbox is yet to be made can be anybody's. */
async function findPossibleOwners(
  { queries, systemIn }: Pick<Reading, 'queries' | 'systemIn'>,
  workspace: string,
  { connectionId }: Resource,
) {
  const members = await listEmailUsers(queries, workspace)
  if (!connectionId) return members
  const [mailbox] = await systemIn(workspace).list('MailboxConnection', { query: { id: connectionId } })
  return mailbox ? usersOfMailbox(mailbox, members) : []
}

async function handOver(c: Changing, workspace: string, { id, connectionId, address }: Resource, ownerUserId: string) {
  const saved = await c
    .systemIn(workspace)
    .update('HostedResource', id, ({ revision }) => ({ ownerUserId, revision: revision + 1 }))
  // What was told of it to the former owner is closed to them now.
  if (connectionId) await settleForAll(c, [newsOfQuarantine(connectionId)])
  if (connectionId && ownerUserId !== c.caller.account)
    await tellOwner(
      c,
      { workspace, connectionId },
      {
        type: 'MAILBOX_OWNED',
        title: inEachLanguage(language => textIn(language)('You look after {0} now', address)),
        message: inEachLanguage(language =>
          textIn(language)('Its automatic replies, its forwarding and what its filter keeps back are up to you.'),
        ),
        tab: 'vacation',
      },
    )
  return saved
}

/** A mailbox whose owner does not read it any more goes to one of its other people, or to the first who is let in again. */
async function keepOwner(c: Changing, workspace: string, resource: Resource) {
  const people = await findPossibleOwners(c, workspace, resource)
  if (!people.length || people.some(({ id }) => id === resource.ownerUserId)) return
  const chosen = resource.connectionId ? people : people.filter(({ id }) => resource.allowedUserIds.includes(id))
  if (chosen[0]) await handOver(c, workspace, resource, chosen[0].id)
}

async function keepOwners(c: Changing, workspace: string, connectionId: string[]) {
  const query = { connectionId, kind: 'MAILBOX' } as const
  for (const resource of await c.systemIn(workspace).list('HostedResource', { query }))
    await keepOwner(c, workspace, resource)
}

export async function followMailboxPeople(changes: Followed<'MailboxConnection'>[], c: Changing) {
  for (const { id, workspaceId, changed } of changes)
    if (changed.allowedUserIds ?? changed.allowedTeamIds) await keepOwners(c, workspaceId, [id])
}

export const followTeams = async (changes: Followed<'Team'>[], c: Changing) =>
  keepOwners(
    c,
    c.caller.workspace,
    (await findLeftByTeams(changes, c)).map(({ id }) => id),
  )

export async function followLeavingOwners(leavers: RecordOf<'WorkspaceMembership'>[], c: Changing) {
  const query = { ownerUserId: leavers.map(({ user_id }) => user_id), kind: 'MAILBOX' } as const
  for (const resource of await c.asSystem.list('HostedResource', { query }))
    await keepOwner(c, c.caller.workspace, resource)
}

export async function listPossibleOwners({ resource_id }: InputOf<typeof functions.listPossibleOwners>, c: Reading) {
  if (!managesMailboxes(c.caller)) throw forbidden()
  const people = await findPossibleOwners(c, c.caller.workspace, await c.asSystem.get('HostedResource', resource_id))
  return people.map(({ id, full_name, email }) => ({ id, name: full_name || email }))
}

export async function chooseOwner(
  { resource_id, revision, ownerUserId }: InputOf<typeof functions.chooseOwner>,
  c: Changing,
) {
  if (!managesMailboxes(c.caller)) throw forbidden()
  const resource = await c.asSystem.get('HostedResource', resource_id)
  if (resource.revision !== revision) throw stale()
  const people = await findPossibleOwners(c, c.caller.workspace, resource)
  if (!people.some(({ id }) => id === ownerUserId)) throw wrongInput('Choose who owns this address.')
  return handOver(c, c.caller.workspace, resource, ownerUserId)
}
