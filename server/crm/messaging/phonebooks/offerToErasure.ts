import { offerErasure } from '#server/crm/lifecycle/shared/offerErasure.ts'
import { removeEntry } from '#server/crm/messaging/phonebooks/entries.ts'

const neverThere = new Set(['QUEUED', 'REJECTED', 'NOT_SUBMITTED', 'CANCELLED'])

offerErasure({
  kind: 'PhonebookOperation',
  find: ({ ids }) => ({ customer_id: ids }),
  async empty({ group_id, entry_key, state, phone }, _, c) {
    if (!phone) return {}
    // What we have written elsewhere goes too, and what is on its way there once it has arrived.
    const after = state === 'SUBMITTING' ? new Date(Date.now() + 10 * 60_000) : undefined
    const entry = { workspace: c.caller.workspace, group_id, entry_key }
    if (!neverThere.has(state)) await c.start(removeEntry, entry, { after })
    return { name: '', phone: '' }
  },
})
