import { NOBODY } from '#server/crm/consent/saveConsent.ts'
import { signKeys } from '#server/crm/consent/shared/findPermitted.ts'
import { offerErasure } from '#server/crm/lifecycle/shared/offerErasure.ts'

// Nobody writes to the same number under another customer because of this. How it is known stays as it was written: the dialog promises that.
offerErasure({
  kind: 'CrmConsent',
  find: ({ ids }) => ({ customer_id: ids }),
  // The address with which they have joined their own page stands in none of their profiles.
  empty: async ({ contact_key }, { contact_keys }, c) =>
    contact_keys.includes(contact_key) || contact_key.includes('@')
      ? { contact_key: (await signKeys(c))(contact_key) }
      : {},
})
// They had opted out before anybody knew them.
offerErasure({
  kind: 'CrmConsent',
  find: ({ own_keys }) => ({ customer_id: NOBODY, contact_key: own_keys }),
  empty: async ({ contact_key }, _customer, c) => ({ contact_key: (await signKeys(c))(contact_key) }),
})
