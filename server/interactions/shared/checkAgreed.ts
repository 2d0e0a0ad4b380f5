import type { Kind } from '#common/core/records.ts'
import { hasInteractionPermission } from '#common/interactions/participants.ts'
import { interactionChannelId, type InteractionLook, interactionSpaceId } from '#common/interactions/places.ts'
import type { Changing } from '#server/core/feature.ts'
import { sumFilesIn } from '#server/core/files/sumFilesIn.ts'
import { openColleagues } from '#server/core/reach/colleagues.ts'
import { mayReach } from '#server/core/records/belonging.ts'
import type { WholeRow } from '#server/core/records/reader.ts'
import { notAgreed, notThere, sharedStorageFull } from '#server/interactions/errors.ts'

const refusals = {
  canMentionWorkspace: 'You do not have permission to mention people of the other workspace here.',
  canAssign: 'You do not have permission to assign tasks to people of the other workspace here.',
}

/**
 * Whom of these people the caller may not mention, or assign something to, because they are of the other workspace and the terms keep
 * that from the caller. `shared` is what the space or the channel says of its interaction, if it has one.
 */
export async function listNotAgreed(
  c: Changing,
  shared: InteractionLook | null | undefined,
  key: keyof typeof refusals,
  emails: readonly string[],
) {
  if (!shared || !emails.length) return []
  const { participants, terms } = await c.systemIn(shared.sender_workspace.id).get('Interaction', shared.id)
  const own = participants.find(({ email }) => email === c.caller.email)
  if (!own || hasInteractionPermission(key, own, terms)) return []
  return emails.filter(email =>
    participants.some(person => person.email === email && person.workspace_id !== own.workspace_id),
  )
}

export async function checkAgreed(...[c, shared, key, emails]: Parameters<typeof listNotAgreed>) {
  if ((await listNotAgreed(c, shared, key, emails)).length) throw notAgreed(refusals[key])
}

/**
 * Whom of these people a partner's caller may not let into a record, or into what is made in a place: they work with whoever reaches
 * it already. They hear the same of everybody else, also of those who do not exist.
 */
export async function listNotThere(
  c: Changing,
  [kind, id]: [Kind, string | null | undefined],
  emails: readonly string[],
) {
  if (!c.caller.isPartner || !emails.length) return []
  const place = (await c.check(kind, id ?? '', 'VIEW')) as WholeRow
  const colleagues = await openColleagues(c.queries, c.caller.workspace)
  const isThere = await Promise.all(
    emails.map(async email => {
      const person = await colleagues.find(email)
      return !!person && mayReach(person, place, 'VIEW')
    }),
  )
  return emails.filter((_, at) => !isThere[at])
}

export async function checkOnlyThoseThere(...[c, place, emails]: Parameters<typeof listNotThere>) {
  if ((await listNotThere(c, place, emails)).length) throw notThere()
}

/** Refuses what has just been stored, if its files are more than both workspaces wanted to keep for each other. */
export async function checkSharedStorage(c: Changing, shared: InteractionLook | null | undefined) {
  if (!shared) return
  const { terms } = await c.systemIn(shared.sender_workspace.id).get('Interaction', shared.id)
  const used = await sumFilesIn(c.queries, [interactionSpaceId(shared), interactionChannelId(shared)])
  if (used > terms.storageLimitBytes) throw sharedStorageFull()
}
