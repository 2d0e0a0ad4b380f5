import type { RecordSection } from '#client/crm/records/shared/RecordSection.ts'

export default {
  key: 'service-macros',
  order: 8,
  kinds: ['TICKET'],
  load: () => import('#client/crm/followups/ServiceMacrosPanel.tsx'),
} satisfies RecordSection
