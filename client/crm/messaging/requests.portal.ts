import type { PortalSection } from '#client/crm/portal/shared/PortalSection.ts'

export default {
  key: 'requests',
  order: 20,
  load: () => import('#client/crm/messaging/PortalCases.tsx'),
  loadOne: () => import('#client/crm/messaging/PortalConversation.tsx'),
} satisfies PortalSection
