import type { RecordOf } from '#common/core/records.ts'
import { ERASED_NAME } from '#common/crm/customers/records.ts'
import {
  type ErasedCustomer,
  isOfNextOwner,
  numbersOf,
  offerErasure,
} from '#server/crm/lifecycle/shared/offerErasure.ts'

// Answers were noted on tickets with the name of their conversation, which goes below.
offerErasure({
  kind: 'CrmServiceEvent',
  async find({ ids, names }, c) {
    const found = await c.asSystem.list('CrmConversation', { query: { customer_id: ids }, limit: 10_000 })
    const conversations = found.filter(({ channel }) => channel !== 'PORTAL')
    return {
      record_id: conversations.flatMap(({ record_id }) => record_id ?? []),
      evidence: [...names, ...conversations.map(({ label }) => label)],
    }
  },
  empty: () => ({ evidence: '' }),
})

// What they have written stays, and nobody can answer it. Whoever writes from there again is somebody new.
const empty = ({ channel }: RecordOf<'CrmConversation'>) => ({
  contact: null,
  phone: null,
  is_waiting: null,
  waiting_since: null,
  ...(channel !== 'PORTAL' && { label: ERASED_NAME }),
})
offerErasure({ kind: 'CrmConversation', find: ({ ids }) => ({ customer_id: ids }), empty })
// Nobody has said yet whose these are.
const emptyUnknown = (conversation: RecordOf<'CrmConversation'>, customer: ErasedCustomer) =>
  isOfNextOwner(customer, conversation, conversation.contact, conversation.phone) ? {} : empty(conversation)
offerErasure({
  kind: 'CrmConversation',
  find: customer => ({ customer_id: null, contact: numbersOf(customer) }),
  empty: emptyUnknown,
})
offerErasure({
  kind: 'CrmConversation',
  find: customer => ({ customer_id: null, phone: numbersOf(customer) }),
  empty: emptyUnknown,
})
