import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaRoute } from '#client/ui/icons/RiridaRoute.ts'

export default {
  key: 'lead-distribution',
  icon: RiridaRoute,
  load: () => import('#client/crm/sales/distribution/LeadDistributionScreen.tsx'),
} satisfies CrmSection
