import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaTarget } from '#client/ui/icons/RiridaTarget.ts'

export default {
  key: 'sales-targets',
  icon: RiridaTarget,
  load: () => import('#client/crm/forecasts/CrmSalesTargets.tsx'),
} satisfies CrmSection
