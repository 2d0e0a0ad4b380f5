import type { CustomerSection } from '#client/crm/customers/shared/CustomerSection.ts'

export default {
  key: 'prices',
  order: 30,
  load: () => import('#client/crm/commercial/pricing/CustomerPriceAssignmentsPanel.tsx'),
} satisfies CustomerSection
