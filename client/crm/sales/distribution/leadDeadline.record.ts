import type { RecordSection } from '#client/crm/records/shared/RecordSection.ts'

export default {
  key: 'lead-deadline',
  order: 2,
  kinds: ['LEAD'],
  load: () => import('#client/crm/sales/distribution/LeadDeadline.tsx'),
} satisfies RecordSection
