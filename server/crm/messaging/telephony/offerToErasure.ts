import type { Changing } from '#server/core/feature.ts'
import {
  type ErasedCustomer,
  isOfNextOwner,
  numbersOf,
  offerErasure,
} from '#server/crm/lifecycle/shared/offerErasure.ts'

async function findCalls(customer: ErasedCustomer, c: Changing) {
  const search = { projection: 'row', limit: 10_000 } as const
  const [named, numbered] = await Promise.all([
    c.asSystem.list('PbxCall', { query: { customer_id: customer.ids }, ...search }),
    c.asSystem.list('PbxCall', { query: { callerNumber: numbersOf(customer) }, ...search }),
  ])
  const own = numbered.filter(call => !isOfNextOwner(customer, call, call.callerNumber))
  return { call_id: [...named, ...own].map(({ id }) => id) }
}

// What they have said goes first: the calls are found by the number.
offerErasure({ kind: 'PbxRecording', find: findCalls })
const withoutNumber = () => ({ callerNumber: '', manualReason: '' })
offerErasure({ kind: 'PbxCall', find: ({ ids }) => ({ customer_id: ids }), empty: withoutNumber })
offerErasure({
  kind: 'PbxCall',
  find: customer => ({ callerNumber: numbersOf(customer) }),
  empty: (call, customer) => (isOfNextOwner(customer, call, call.callerNumber) ? {} : withoutNumber()),
})
offerErasure({ kind: 'OutboundCallRun', find: ({ ids }) => ({ customer_id: ids }), empty: () => ({ number: '' }) })
// Calls were noted so on tickets.
offerErasure({
  kind: 'CrmServiceEvent',
  find: customer => ({ evidence: numbersOf(customer) }),
  empty: (event, customer) => (isOfNextOwner(customer, event, event.evidence) ? {} : { evidence: '' }),
})
