import type { RecordSection } from '#client/crm/records/shared/RecordSection.ts'

export default {
  key: 'quote-links',
  order: 5.2,
  kinds: ['QUOTE'],
  isThere: ({ status, amount }) => status !== 'DRAFT' && amount !== undefined,
  load: () => import('#client/crm/offers/PortalQuoteLinks.tsx'),
} satisfies RecordSection
