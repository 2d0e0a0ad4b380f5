import type { RecordSection } from '#client/crm/records/shared/RecordSection.ts'

export default {
  key: 'quotation-readiness',
  order: 5,
  kinds: ['QUOTE'],
  isThere: ({ amount }) => amount !== undefined,
  load: () => import('#client/crm/commercial/approval/QuoteCommercialReadiness.tsx'),
} satisfies RecordSection
