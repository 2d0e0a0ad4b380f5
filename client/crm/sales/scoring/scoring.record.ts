import type { RecordSection } from '#client/crm/records/shared/RecordSection.ts'

export default {
  key: 'scoring',
  order: 3,
  kinds: ['LEAD'],
  load: () => import('#client/crm/sales/scoring/LeadScoringSection.tsx'),
} satisfies RecordSection
