/*
 * Registers the invitations as a section of the customer view, with their component imported only
 * when load is called.
 */
import type { CustomerSection } from '#client/crm/customers/shared/CustomerSection.ts'

export default {
  key: 'portal',
  order: 60,
  load: () => import('#client/crm/portal/PortalInvitations.tsx'),
} satisfies CustomerSection
