import type { RecordOf } from '#common/core/records.ts'
import { IDENTITY_EVENTS } from '#common/crm/customers/records.ts'
import { seesContacts } from '#common/crm/governance/fieldAccess.ts'
import { offerActivity } from '#server/crm/records/shared/offerActivity.ts'

offerActivity<'CUSTOMER_COMBINED' | 'CUSTOMER_SEPARATED'>({
  async read({ customers, newest }, c) {
    if (!customers.length) return []
    const own = customers.map(({ id }) => id)
    const operations = await c.list('CrmIdentityOperation', { query: { customer_ids: own }, ...newest })
    // Whoever has left reads from whom.
    const otherOf = ({ canonical_id, source_id }: RecordOf<'CrmIdentityOperation'>) =>
      own.includes(source_id) && !own.includes(canonical_id) ? canonical_id : source_id
    const others = await c.list('CrmCustomer', { query: { id: operations.map(otherOf) } })
    return operations.map(operation => {
      const { id, created_date, created_by, action, canonical_id: about, evidence } = operation
      const name = others.find(each => each.id === otherOf(operation))?.name ?? ''
      const kind = action === 'MERGE' ? 'CUSTOMER_COMBINED' : 'CUSTOMER_SEPARATED'
      return { id, created_date, created_by, about, evidence, kind, name }
    })
  },
})

offerActivity<'IDENTITY_EVENT'>({
  async read({ customers, newest }, c) {
    if (!customers.length) return []
    // Why a number was taken out may name it. Other reasons stand here for everybody.
    const seesThem = seesContacts(c.caller)
    const kinds = IDENTITY_EVENTS.filter(event => seesThem || event !== 'CONTACT_RETIRE')
    const query = { customer_id: customers.map(({ id }) => id), event: kinds }
    const events = await c.asSystem.list('CrmIdentityEvent', { query, ...newest })
    return events.map(({ id, created_date, created_by, customer_id: about, event, evidence, owners }) => ({
      id,
      created_date,
      created_by,
      about,
      event,
      evidence,
      owners,
      kind: 'IDENTITY_EVENT',
    }))
  },
})

offerActivity<'RELATIONSHIP_ADDED' | 'RELATIONSHIP_REMOVED'>({
  async read({ customers, newest, until, limit }, c) {
    if (!customers.length) return []
    const query = { customer_ids: customers.map(({ id }) => id) }
    const wasEnded = { field: 'ended_at' as const, texts: ['', until ?? ''], isRange: true as const }
    const [added, ended] = await Promise.all([
      c.list('CrmRelationship', { query, ...newest }),
      c.list('CrmRelationship', { query, where: [wasEnded], sort: '-ended_at', limit }),
    ])
    return [
      ...added.map(({ id, created_date, created_by, role, from_id, to_id }) => ({
        id,
        created_date,
        created_by,
        about: from_id,
        role,
        from_id,
        to_id,
        kind: 'RELATIONSHIP_ADDED' as const,
      })),
      ...ended.map(({ id, ended_at, ended_by, role, from_id, to_id }) => ({
        id: `${id} ended`,
        created_date: ended_at!,
        created_by: ended_by!,
        about: from_id,
        role,
        from_id,
        to_id,
        kind: 'RELATIONSHIP_REMOVED' as const,
      })),
    ]
  },
})
