import { ERASED_NAME } from '#common/crm/customers/records.ts'
import { offerErasure } from '#server/crm/lifecycle/shared/offerErasure.ts'

// What they have answered themselves.
offerErasure({
  kind: 'CrmNote',
  async find({ ids }, c) {
    const intakes = await c.asSystem.list('CrmFormIntake', { query: { customer_id: ids }, limit: 10_000 })
    return { id: intakes.flatMap(({ note_id }) => note_id ?? []) }
  },
  empty: () => ({ body: ERASED_NAME }),
})
