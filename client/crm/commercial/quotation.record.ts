import type { RecordSection } from '#client/crm/records/shared/RecordSection.ts'

export default {
  key: 'quotation',
  order: 10,
  kinds: ['QUOTE'],
  load: () => import('#client/crm/commercial/QuotationVersionsPanel.tsx'),
} satisfies RecordSection
