import { isInForce } from '#common/interactions/terms.ts'
import type { DirectoryMember } from '#common/people/functions.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import type { Reading } from '#server/core/feature.ts'
import { summarize } from '#server/interactions/keepShared.ts'
import { formerOf } from '#server/interactions/shared/formerOf.ts'

/**
 * Whom somebody from a partner's workspace knows in this one: those of both sides who take part in the same as they do, as far
 * as the terms name them. With `include_inactive` also those who did before.
 */
export async function listSharedPeople(c: Reading, include_inactive = false): Promise<DirectoryMember[]> {
  const { workspace: here, email: own } = c.caller
  const { name: partner_name } = await summarize(c, here)
  const people = new Map<string, Partial<DirectoryMember>>()
  const former = new Map<string, Partial<DirectoryMember>>()
  for (const interaction of await c.asSystem.list('Interaction', { limit: 1000 })) {
    const { participants, terms } = interaction
    const self = participants.find(({ email, workspace_id }) => email === own && workspace_id !== here)
    if (!self || !isInForce(interaction)) continue
    if (include_inactive)
      for (const { email, workspace_id } of formerOf(interaction))
        if (workspace_id === self.workspace_id) former.set(email, { status: 'deactivated' })
        else if (terms.shareUsers !== false)
          former.set(email, { status: 'deactivated', is_interaction_member: true, partner_name })
    for (const { email, workspace_id, is_intern = false } of participants) {
      if (workspace_id === self.workspace_id) people.set(email, { is_intern, is_active_workspace_member: true })
      else if (terms.shareUsers !== false) people.set(email, { is_intern, is_interaction_member: true, partner_name })
    }
  }
  const all = new Map([...former, ...people])
  return (await findPeople(c.queries, [...all.keys()])).map(account => ({
    ...account,
    role_id: '',
    status: 'active',
    is_intern: false,
    is_active_workspace_member: false,
    has_logged_in: true,
    ...all.get(account.email),
  }))
}
