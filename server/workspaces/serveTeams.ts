import { z } from 'zod'
import { normalizeEmails, principalKey } from '#common/access/principals.ts'
import { allows } from '#common/access/reach.ts'
import type { RecordOf } from '#common/core/records.ts'
import type * as functions from '#common/workspaces/functions.ts'
import type { PeopleChange } from '#common/workspaces/functions.ts'
import { isReservedTeamName, uniqueTeamAlias } from '#common/workspaces/teamAlias.ts'
import { letReadersIn } from '#server/chat/shared/beginToRead.ts'
import { keepTeamChannel } from '#server/chat/shared/keepTeamChannel.ts'
import { may, on } from '#server/core/access.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import { wrongInput } from '#server/core/errors.ts'
import type { Changing, Registry } from '#server/core/feature.ts'
import { email } from '#server/core/inputs.ts'
import { readReach } from '#server/core/reach/places.ts'
import { opensRecord } from '#server/core/records/belonging.ts'
import { sharedTeam, teamOpensMore } from '#server/workspaces/errors.ts'

const all = 100_000

/** All teams of the workspace, which nobody else changes until this is over. */
async function takeTeams(c: Changing) {
  await waitForTurn(c.queries, `teams of ${c.caller.workspace}`)
  return c.asSystem.list('Team', { limit: all })
}

async function takeTeam(c: Changing, id: string) {
  await takeTeams(c)
  const team = await c.get('Team', id)
  if (team.interaction_id) throw sharedTeam()
  return team
}

/** Refuses whoever does not belong to the workspace: they would find themselves in a team on the day they come. */
async function checkPeople(c: Changing, emails: string[]) {
  if (!emails.length) return
  const query = { user_email: emails, status: 'active' } as const
  const members = await c.asSystem.list('WorkspaceMembership', { query, limit: all })
  const stranger = emails.find(email => !members.some(({ user_email }) => user_email === email))
  if (stranger) throw wrongInput(`${stranger} is not in this workspace.`)
}

/** What is shared with a team is for its people. Whoever keeps their list can not let themselves in by it. */
async function checkOwnGain(c: Changing, { id, member_emails }: RecordOf<'Team'>, added: string[]) {
  const { isOwner, email, principals, reach, workspace } = c.caller
  if (isOwner || !added.includes(email) || member_emails.includes(email)) return
  const team = principalKey('TEAM', id)
  const [{ reachOf }, channels] = await Promise.all([
    readReach(c.queries, workspace),
    c.asSystem.list('ChatChannel', { query: { team_id: id } }),
  ])
  const asMember = { ...c.caller, principals: [...principals, team] }
  const inTeam = reachOf(asMember)
  for (const { id } of channels) inTeam.delete(id) // their conversation comes with being one of them
  const opensPlace = [...inTeam].some(([place, level]) => !allows(reach.get(place), level))
  if (opensPlace || (await opensRecord(c.queries, team, { ...asMember, reach: inTeam }, c.caller)))
    throw teamOpensMore()
}

function checkName(name: string | undefined) {
  if (name && isReservedTeamName(name)) throw wrongInput('Please choose another name for this team.')
}

function changed(emails: readonly string[] = [], { add = [], remove = [] }: PeopleChange = {}) {
  const gone = normalizeEmails(remove)
  return normalizeEmails([...emails, ...add]).filter(email => !gone.includes(email))
}

/** Groups of people that are mentioned, and let into places, together. */
export function serveTeams(f: Registry<typeof functions>) {
  const access = may('teams.manage')
  const name = z.string().trim().min(1).max(100)
  const emails = z.array(email).max(5000).optional()
  const people = z.object({ add: emails, remove: emails }).optional()

  f.function(
    'createTeam',
    { input: { name, member_emails: emails, leader_emails: emails }, access, once: 'TEAM' },
    async ({ name, member_emails = [], leader_emails = [] }, c) => {
      checkName(name)
      const members = normalizeEmails([...member_emails, ...leader_emails])
      await checkPeople(c, members)
      const alias = uniqueTeamAlias(name, await takeTeams(c))
      const people = { member_emails: members, leader_emails: normalizeEmails(leader_emails) }
      const team = await c.asSystem.create('Team', { name, alias, source: 'MANUAL', ...people })
      await keepTeamChannel(c, team)
      return team
    },
  )

  f.function(
    'updateTeam',
    {
      input: { team_id: z.string(), name: name.optional(), members: people, leaders: people },
      access: [on('Team', 'team_id', 'VIEW'), access],
    },
    async ({ team_id, name, members, leaders }, c): Promise<RecordOf<'Team'>> => {
      checkName(name)
      const added = normalizeEmails([...(members?.add ?? []), ...(leaders?.add ?? [])])
      await checkPeople(c, added)
      const team = await takeTeam(c, team_id)
      await checkOwnGain(c, team, added)
      const member_emails = changed(changed(team.member_emails, members), { add: leaders?.add })
      const leader_emails = changed(changed(team.leader_emails, leaders), { remove: members?.remove })
      const conversations = added.length
        ? await c.asSystem.list('ChatChannel', { query: { access_team_ids: team_id } })
        : []
      const next = await letReadersIn(c, conversations, () =>
        c.asSystem.update('Team', team_id, { ...(name && { name }), member_emails, leader_emails }),
      )
      await keepTeamChannel(c, next)
      return next
    },
  )

  f.function(
    'deleteTeam',
    { input: { team_id: z.string() }, access: [on('Team', 'team_id', 'VIEW'), access] },
    async ({ team_id }, c) => {
      await takeTeam(c, team_id)
      await c.asSystem.remove('Team', team_id)
      return { id: team_id }
    },
  )
}
