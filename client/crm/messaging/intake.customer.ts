import type { CustomerSection } from '#client/crm/customers/shared/CustomerSection.ts'

export default {
  key: 'portal-intake',
  order: 61,
  load: () => import('#client/crm/messaging/PortalIntakePanel.tsx'),
} satisfies CustomerSection
