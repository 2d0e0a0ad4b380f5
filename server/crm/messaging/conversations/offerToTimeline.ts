import type { RecordOf } from '#common/core/records.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { seesContacts } from '#common/crm/governance/fieldAccess.ts'
import { outcomeOf } from '#common/crm/messaging/conversations/records.ts'
import { offerActivity } from '#server/crm/records/shared/offerActivity.ts'

/** So much of a message tells what it is about. */
const BEGINNING = 200
const MOST_CONVERSATIONS = 500

offerActivity<'MESSAGE_RECEIVED' | 'MESSAGE_SENT'>({
  async read({ records, newest }, c) {
    const query = { record_id: records.map(({ id }) => id) }
    const conversations = query.record_id.length
      ? await c.list('CrmConversation', { query, limit: MOST_CONVERSATIONS })
      : []
    if (!conversations.length) return []
    const byId = new Map(conversations.map(conversation => [conversation.id, conversation]))
    const messages = await c.list('CrmMessage', { ...newest, query: { conversation_id: [...byId.keys()] } })
    const id = [...new Set(conversations.flatMap(({ principal_id }) => principal_id ?? []))]
    const accounts = id.length ? await c.asSystem.list('PortalPrincipal', { query: { id }, limit: id.length }) : []
    const nameOf = (account?: RecordOf<'PortalPrincipal'>) =>
      joinFacts([account?.label, seesContacts(c.caller) && account?.email])
    return messages.flatMap(message => {
      const { id, created_date, created_by, conversation_id, authorship, state, body, files, not_before } = message
      const { channel, label, principal_id, record_id } = byId.get(conversation_id)!
      if (!record_id || state === 'CANCELLED') return []
      const text = (body || (files?.[0]?.name ?? '')).slice(0, BEGINNING)
      const told = { id, created_date, created_by, about: record_id, channel, body: text }
      return authorship === 'STAFF'
        ? {
            ...told,
            kind: 'MESSAGE_SENT' as const,
            ...(outcomeOf(state) !== 'SENT' && { state }),
            ...(state === 'QUEUED' && { not_before }),
          }
        : {
            ...told,
            kind: 'MESSAGE_RECEIVED' as const,
            // On their own page the conversation is called as what it is about.
            from: nameOf(accounts.find(account => account.id === principal_id)) || label,
          }
    })
  },
})
