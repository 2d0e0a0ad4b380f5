import type { RecordSection } from '#client/crm/records/shared/RecordSection.ts'

export default {
  key: 'portal-conversation',
  order: 5.7,
  kinds: ['TICKET'],
  hasConversations: true,
  load: () => import('#client/crm/messaging/PortalCaseSharing.tsx'),
} satisfies RecordSection
