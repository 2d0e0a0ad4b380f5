import type { RecordSection } from '#client/crm/records/shared/RecordSection.ts'

export default {
  key: 'conversations',
  order: 5.6,
  hasConversations: true,
  load: () => import('#client/crm/messaging/conversations/RecordConversations.tsx'),
} satisfies RecordSection
