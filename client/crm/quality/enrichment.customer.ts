import type { CustomerSection } from '#client/crm/customers/shared/CustomerSection.ts'

export default {
  key: 'enrichment',
  order: 30,
  load: () => import('#client/crm/quality/EnrichmentPanel.tsx'),
} satisfies CustomerSection
