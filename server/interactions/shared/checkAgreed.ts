import { hasInteractionPermission } from '#common/interactions/participants.ts'
import { interactionChannelId, type InteractionLook, interactionSpaceId } from '#common/interactions/places.ts'
import { Refusal } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { sumFilesIn } from '#server/core/files/sumFilesIn.ts'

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

/** Refuses what has just been stored, if its files are more than both workspaces wanted to keep for each other. */
export async function checkSharedStorage(c: Changing, shared: InteractionLook | null | undefined) {
  if (!shared) return
  const { terms } = await c.systemIn(shared.sender_workspace.id).get('Interaction', shared.id)
  const used = await sumFilesIn(c.queries, [interactionSpaceId(shared), interactionChannelId(shared)])
  if (used > terms.storageLimitBytes)
    throw new Refusal(409, 'SHARED_STORAGE_FULL', 'The files exceed the storage limit of this connection.')
}
