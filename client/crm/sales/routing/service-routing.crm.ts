/*
 * Describes the service routing section of the CRM; its page is imported only when load is called.
 */
import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaUserCheck } from '#client/ui/icons/RiridaUserCheck.ts'

export default {
  key: 'service-routing',
  icon: RiridaUserCheck,
  load: () => import('#client/crm/sales/routing/ServiceRoutes.tsx'),
} satisfies CrmSection
