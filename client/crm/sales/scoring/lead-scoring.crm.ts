import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaGauge } from '#client/ui/icons/RiridaGauge.ts'

export default {
  key: 'lead-scoring',
  icon: RiridaGauge,
  load: () => import('#client/crm/sales/scoring/ScoringRules.tsx'),
} satisfies CrmSection
