import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaWand } from '#client/ui/icons/RiridaWand.ts'

export default {
  key: 'growth-configuration',
  icon: RiridaWand,
  load: () => import('#client/crm/governance/CrmGrowthConfiguration.tsx'),
} satisfies CrmSection
