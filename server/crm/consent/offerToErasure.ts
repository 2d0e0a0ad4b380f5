import { signKeys } from '#server/crm/consent/shared/findPermitted.ts'
import { offerErasure } from '#server/crm/lifecycle/shared/offerErasure.ts'

// Nobody writes to the same number under another customer because of this.
offerErasure({
  kind: 'CrmConsent',
  find: ({ ids }) => ({ customer_id: ids }),
  // The address with which they have joined their own page stands in none of their profiles.
  empty: async ({ contact_key }, { contact_keys }, c) =>
    contact_keys.includes(contact_key) || contact_key.includes('@')
      ? { contact_key: (await signKeys(c))(contact_key) }
      : {},
})
