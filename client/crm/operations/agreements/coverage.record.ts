import type { RecordSection } from '#client/crm/records/shared/RecordSection.ts'

export default {
  key: 'coverage',
  order: 7.5,
  kinds: ['TICKET'],
  load: () => import('#client/crm/operations/agreements/CrmTicketEntitlements.tsx'),
} satisfies RecordSection
