import type { Kind } from '#common/core/records.ts'
import { hasInteractionPermission } from '#common/interactions/participants.ts'
import { interactionChannelId, type InteractionLook, interactionSpaceId } from '#common/interactions/places.ts'
import { openColleagues } from '#server/core/colleagues.ts'
import { Refusal } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { sumFilesIn } from '#server/core/files/sumFilesIn.ts'
import { mayReach } from '#server/core/records/belonging.ts'
import type { WholeRow } from '#server/core/records/reader.ts'

const refusals = {
  canMentionWorkspace: 'You do not have permission to mention people of the other workspace here.',
  canAssign: 'You do not have permission to assign tasks to people of the other workspace here.',
}

/**
 * Refuses to mention people of the other workspace, or to assign something to them, where the terms keep that from the caller.
 * `shared` is what the space or the channel says of its interaction, if it has one.
 */
export async function checkAgreed(
  c: Changing,
  shared: InteractionLook | null | undefined,
  key: keyof typeof refusals,
  emails: readonly string[],
) {
  if (!shared || !emails.length) return
  const { participants, terms } = await c.systemIn(shared.sender_workspace.id).get('Interaction', shared.id)
  const own = participants.find(({ email }) => email === c.caller.email)
  const isFromOther = (email: string) =>
    participants.some(person => person.email === email && person.workspace_id !== own?.workspace_id)
  if (own && emails.some(isFromOther) && !hasInteractionPermission(key, own, terms))
    throw new Refusal(403, 'NOT_AGREED', refusals[key])
}

/**
 * People of a partner work with whoever reaches a record, or the place in which it is made, and let nobody else into it. They hear
 * the same of everybody else, also of those who do not exist.
 */
export async function checkOnlyThoseThere(
  c: Changing,
  [kind, id]: [Kind, string | null | undefined],
  emails: readonly string[],
) {
  if (!c.caller.isPartner || !emails.length) return
  const place = (await c.check(kind, id ?? '', 'VIEW')) as WholeRow
  const colleagues = await openColleagues(c.queries, c.caller.workspace)
  for (const email of emails) {
    const person = await colleagues.find(email)
    if (!person || !mayReach(person, place, 'VIEW'))
      throw new Refusal(403, 'NOT_THERE', 'You can only add people here who can open this already.')
  }
}

/** Refuses what has just been stored, if its files are more than both workspaces wanted to keep for each other. */
export async function checkSharedStorage(c: Changing, shared: InteractionLook | null | undefined) {
  if (!shared) return
  const { terms } = await c.systemIn(shared.sender_workspace.id).get('Interaction', shared.id)
  const used = await sumFilesIn(c.queries, [interactionSpaceId(shared), interactionChannelId(shared)])
  if (used > terms.storageLimitBytes)
    throw new Refusal(409, 'SHARED_STORAGE_FULL', 'The files exceed the storage limit of this connection.')
}
