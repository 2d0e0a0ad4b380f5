import type { CustomerSection } from '#client/crm/customers/shared/CustomerSection.ts'

export default {
  key: 'properties',
  order: 10,
  load: () => import('#client/crm/properties/PropertiesOfCustomer.tsx'),
} satisfies CustomerSection
