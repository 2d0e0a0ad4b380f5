import type { RecordSection } from '#client/crm/records/shared/RecordSection.ts'

export default {
  key: 'external-events',
  order: 140,
  load: () => import('#client/crm/followups/ExternalEventDeliveries.tsx'),
} satisfies RecordSection
