import type { RecordOf } from '#common/core/records.ts'
import type { Changing } from '#server/core/feature.ts'
import { NOBODY } from '#server/crm/consent/saveConsent.ts'
import { signKeys } from '#server/crm/consent/shared/findPermitted.ts'
import { type ErasedCustomer, offerErasure } from '#server/crm/lifecycle/shared/offerErasure.ts'
import { withoutNames } from '#server/crm/lifecycle/shared/withoutNames.ts'

/** Nobody writes to the same number under another customer because of this. How that is known stays, but for who it was. */
async function empty(
  { contact_key, evidence, control_evidence }: RecordOf<'CrmConsent'>,
  customer: ErasedCustomer,
  c: Changing,
) {
  // The address with which they have joined their own page stands in none of their profiles.
  const isTheirs = customer.contact_keys.includes(contact_key) || contact_key.includes('@')
  return {
    ...(isTheirs && { contact_key: (await signKeys(c))(contact_key) }),
    evidence: withoutNames(evidence, customer, 4000),
    ...(control_evidence && { control_evidence: withoutNames(control_evidence, customer, 4000) }),
  }
}

offerErasure({ kind: 'CrmConsent', find: ({ ids }) => ({ customer_id: ids }), empty })
// They had opted out before anybody knew them.
offerErasure({
  kind: 'CrmConsent',
  find: ({ own_keys }) => ({ customer_id: NOBODY, contact_key: own_keys }),
  empty,
})
