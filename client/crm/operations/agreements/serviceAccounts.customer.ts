import type { CustomerSection } from '#client/crm/customers/shared/CustomerSection.ts'

export default {
  key: 'service-accounts',
  order: 20,
  load: () => import('#client/crm/operations/agreements/AccountsOfCustomer.tsx'),
} satisfies CustomerSection
