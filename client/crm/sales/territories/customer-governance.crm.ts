import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaMap } from '#client/ui/icons/RiridaMap.ts'

export default {
  key: 'customer-governance',
  icon: RiridaMap,
  load: () => import('#client/crm/sales/territories/CustomerDefinitions.tsx'),
} satisfies CrmSection
