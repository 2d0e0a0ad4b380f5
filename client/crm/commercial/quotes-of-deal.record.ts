import type { RecordSection } from '#client/crm/records/shared/RecordSection.ts'

export default {
  key: 'quotes-of-deal',
  order: 10,
  kinds: ['DEAL'],
  load: () => import('#client/crm/commercial/QuotesOfDeal.tsx'),
} satisfies RecordSection
