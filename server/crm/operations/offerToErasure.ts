import { offerErasure } from '#server/crm/lifecycle/shared/offerErasure.ts'
import { planOf } from '#server/crm/operations/commitments.ts'

// Nobody can reply to them any more.
offerErasure({
  kind: 'CrmServiceCommitment',
  async find({ ids }, c) {
    const query = { kind: 'TICKET', customer_id: ids } as const
    const tickets = await c.asSystem.list('CrmRecord', { query, projection: 'words', limit: 10_000 })
    return { record_id: tickets.map(({ id }) => id), ended_at: null }
  },
  empty: commitment =>
    commitment.waiting_since ? { waiting_since: null, ...planOf({ ...commitment, waiting_since: null }) } : {},
})
