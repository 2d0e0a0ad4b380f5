import type { RecordSection } from '#client/crm/records/shared/RecordSection.ts'

export default {
  key: 'quotation-pdf',
  order: 5.1,
  kinds: ['QUOTE'],
  isThere: ({ amount }) => amount !== undefined,
  load: () => import('#client/crm/commercial/paper/QuotationPdfSection.tsx'),
} satisfies RecordSection
