import { normalizeEmails } from '#common/access/principals.ts'
import type { Conversation } from '#common/chat/functions.ts'
import { countStranger } from '#server/chat/contacts/requests.ts'
import { noSuchPerson } from '#server/chat/errors.ts'
import { keepConversationState } from '#server/chat/shared/keepReadState.ts'
import { listConversations } from '#server/chat/shared/listConversations.ts'
import { findPerson } from '#server/core/accounts/accounts.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import type { Changing } from '#server/core/feature.ts'
import { findWorkspaces } from '#server/core/reach/people.ts'
import { areConnected } from '#server/interactions/shared/areConnected.ts'

/** The conversation between the caller and somebody else, or with themselves. There is only one, whoever begins it. */
export async function openDirect(c: Changing, email: string): Promise<{ channel: Conversation }> {
  const person = await findPerson(c.queries, email, c.caller.account)
  const isOwn = person?.id === c.caller.account
  if (!person) throw noSuchPerson(email)
  const member_emails = normalizeEmails([c.caller.email, email])
  await waitForTurn(c.queries, `chat ${[c.caller.account, person.id].sort().join(' ')}`)
  const anywhere = c.systemIn('') // it belongs to the two, and to no workspace
  // By their own address alone, all conversations of the caller would fit.
  const query = { type: 'DM', member_emails: email, ...(isOwn && { saved_messages: true }) } as const
  const [existing] = await anywhere.list('ChatChannel', { query, limit: 1 })
  async function begin() {
    const isKnown = isOwn || (await areColleagues(c, person!))
    if (!isKnown) await countStranger(c)
    return anywhere.create('ChatChannel', {
      type: 'DM',
      member_emails,
      saved_messages: isOwn,
      request_state: isKnown ? 'accepted' : 'pending',
      requested_by_id: isKnown ? null : c.caller.account,
    })
  }
  const { id, request_state, requested_by_id } = existing ?? (await begin())
  // Whoever looks for somebody who has asked to talk wants it too.
  const isWanted = requested_by_id !== c.caller.account || (await areColleagues(c, person))
  if (request_state === 'pending' && isWanted) await anywhere.update('ChatChannel', id, { request_state: 'accepted' })
  await keepConversationState(c, id, {}) // so that it stands in their list
  const [channel] = await listConversations(c, [id])
  return { channel: channel! }
}

/**
 * The same for whoever names an address. One that nobody has counts like a stranger, so that no list of them can be tried here: it is
 * registered `inSteps`.
 */
export async function openDirectWith(c: Changing, email: string) {
  const person = await findPerson(c.queries, email, c.caller.account)
  if (!person) await countStranger(c)
  return c.change(c => openDirect(c, email))
}

/** Whether the caller need not ask before they write to somebody: both are in one workspace, or in two that are connected. */
async function areColleagues(c: Changing, { id, email }: { id: string; email: string }) {
  const [own, theirs] = await Promise.all([c.caller.account, id].map(account => findWorkspaces(c.queries, account)))
  return own!.some(workspace => theirs!.includes(workspace)) || areConnected(c, email)
}
