import type { RecordSection } from '#client/crm/records/shared/RecordSection.ts'

export default {
  key: 'quotation',
  order: 10,
  kinds: ['QUOTE'],
  isThere: ({ amount }) => amount !== undefined, // whoever does not see that opens no version
  load: () => import('#client/crm/commercial/QuotationVersionsPanel.tsx'),
} satisfies RecordSection
