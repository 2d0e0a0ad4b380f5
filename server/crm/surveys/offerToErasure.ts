import { ERASED_NAME } from '#common/crm/customers/records.ts'
import type { Changing } from '#server/core/feature.ts'
import { ERASED_ADDRESS, type ErasedCustomer, offerErasure } from '#server/crm/lifecycle/shared/offerErasure.ts'
import { withoutSender } from '#server/crm/lifecycle/shared/withoutSender.ts'

/** Those that they were asked: what these are about may be another customer's by now. */
async function findSurveys({ ids }: ErasedCustomer, c: Changing) {
  const accounts = await c.asSystem.list('PortalPrincipal', { query: { customer_id: ids }, limit: 10_000 })
  const principal_id = accounts.map(({ id }) => id)
  return principal_id.length ? c.asSystem.list('CrmSurvey', { query: { principal_id }, limit: 10_000 }) : []
}

// What they have answered stays, and not who that was.
offerErasure({
  kind: 'FormAssignment',
  find: async (customer, c) => ({
    id: (await findSurveys(customer, c)).map(({ assignment_id }) => assignment_id),
  }),
  empty: () => ({ assignee_name: ERASED_NAME, assignee_email: ERASED_ADDRESS }),
})
offerErasure({
  kind: 'FormResponse',
  find: async (customer, c) => ({
    id: (await findSurveys(customer, c)).flatMap(({ response_id }) => response_id ?? []),
  }),
  empty: response => (response.submitted_by ? withoutSender(response) : {}),
})
offerErasure({
  kind: 'CrmSurvey',
  find: async (customer, c) => ({ id: (await findSurveys(customer, c)).map(({ id }) => id) }),
  empty: () => ({ name: ERASED_NAME }),
})
