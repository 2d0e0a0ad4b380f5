import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaRoute } from '#client/ui/icons/RiridaRoute.ts'

export default {
  key: 'sales-sequences',
  icon: RiridaRoute,
  load: () => import('#client/crm/sequences/CrmSalesSequences.tsx'),
} satisfies CrmSection
