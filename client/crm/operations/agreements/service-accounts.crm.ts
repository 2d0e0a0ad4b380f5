import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaBadgeCheck } from '#client/ui/icons/RiridaBadgeCheck.ts'

export default {
  key: 'service-accounts',
  icon: RiridaBadgeCheck,
  load: () => import('#client/crm/operations/agreements/ServiceAccountsScreen.tsx'),
} satisfies CrmSection
