import type { CustomerSection } from '#client/crm/customers/shared/CustomerSection.ts'

export default {
  key: 'summary',
  order: 5,
  load: () => import('#client/crm/quality/CustomerSalesSummary.tsx'),
} satisfies CustomerSection
