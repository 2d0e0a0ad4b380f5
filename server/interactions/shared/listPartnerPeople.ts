import { interactionSpaceId, interactionTeamId } from '#common/interactions/places.ts'
import { isInForce } from '#common/interactions/terms.ts'
import type { DirectoryMember } from '#common/people/functions.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import type { Reading } from '#server/core/feature.ts'
import { summarize } from '#server/interactions/keepShared.ts'
import { formerOf } from '#server/interactions/shared/formerOf.ts'
import { otherSide } from '#server/interactions/takeInteraction.ts'

/**
 * The people of partners who take part in what these share with a workspace, as far as the terms name them. With
 * `include_inactive` also those who did before: what they wrote is still there. A guest knows only those with whom
 * they take part themselves, or of whose shared space something is open to them: `places` are all that they come into.
 */
export async function listPartnerPeople(
  c: Pick<Reading, 'queries' | 'systemIn'>,
  own: string,
  include_inactive = false,
  guest?: { email: string; places: ReadonlySet<string> },
): Promise<DirectoryMember[]> {
  const people = new Map<string, Partial<DirectoryMember> & { interaction_team_ids: string[] }>()
  const former = new Map<string, Partial<DirectoryMember>>()
  for (const interaction of await c.systemIn(own).list('Interaction', { limit: 1000 })) {
    const { id, participants, terms } = interaction
    const isOpen = isInForce(interaction)
    if (terms.shareUsers === false || !(isOpen || include_inactive)) continue
    const isKnown = !guest || participants.some(({ email }) => email === guest.email)
    if (!isKnown && !guest.places.has(interactionSpaceId(interaction))) continue
    const partner = otherSide(interaction, own)
    const partner_name = (await summarize(c, partner)).name
    if (include_inactive)
      for (const { email, workspace_id } of formerOf(interaction))
        if (workspace_id === partner) former.set(email, { partner_name, status: 'deactivated' })
    if (!isOpen) continue
    for (const { email, workspace_id, is_intern = false } of participants) {
      if (workspace_id !== partner) continue
      const interaction_team_ids = [...(people.get(email)?.interaction_team_ids ?? []), interactionTeamId(id, own)]
      people.set(email, { partner_name, is_intern, interaction_team_ids })
    }
  }
  const all = new Map([...former, ...people])
  const accounts = all.size ? await findPeople(c.queries, [...all.keys()]) : []
  return accounts.map(account => ({
    ...account,
    is_intern: false,
    role_id: '',
    status: 'active',
    is_active_workspace_member: false,
    is_interaction_member: true,
    has_logged_in: true,
    ...all.get(account.email),
  }))
}
