import { z } from 'zod'
import type * as functions from '#common/chat/functions.ts'
import { findContact, invite, respond, serveContactInvitations } from '#server/chat/contacts/requests.ts'
import { email, inChannel } from '#server/chat/inputs.ts'
import { openDirect, openDirectWith } from '#server/chat/shared/openDirect.ts'
import { signedIn } from '#server/core/access.ts'
import { knownHandle } from '#server/core/accounts/handles.ts'
import type { Registry } from '#server/core/feature.ts'
import { id } from '#server/core/inputs.ts'

/** Conversations of two people, and how they begin. */
export function serveContacts(f: Registry<typeof functions>) {
  serveContactInvitations(f)
  f.function('createDM', { input: { userId: email }, access: signedIn, inSteps: true }, ({ userId }, c) =>
    openDirectWith(c, userId),
  )
  f.function('findMessengerContact', { input: { identifier: z.string().max(320) }, access: signedIn }, findContact)
  f.function(
    'inviteMessengerContact',
    { input: { email: email.pipe(z.email()) }, access: signedIn, inSteps: true },
    (input, c) => invite(input.email, c, f.settings),
  )
  f.function(
    'respondToMessageRequest',
    { input: { channelId: id, action: z.enum(['accept', 'block', 'unblock']) }, access: inChannel },
    respond,
  )
  f.function('openSavedMessages', { input: {}, access: signedIn }, (_, c) => openDirect(c, c.caller.email))
  f.function('getContactHandle', { input: { channelId: id }, access: inChannel }, async ({ channelId }, c) => {
    const { type, member_emails = [], request_state } = await c.get('ChatChannel', channelId)
    const other = type === 'DM' && request_state !== 'pending' && member_emails.find(each => each !== c.caller.email)
    return { handle: other ? await knownHandle(c.queries, other) : null }
  })
}
