import type { RecordSection } from '#client/crm/records/shared/RecordSection.ts'

export default {
  key: 'calls',
  order: 14,
  load: () => import('#client/crm/messaging/telephony/CrmOutboundCallingRecord.tsx'),
} satisfies RecordSection
