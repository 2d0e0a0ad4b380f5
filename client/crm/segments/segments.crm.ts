import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaPieChart } from '#client/ui/icons/RiridaPieChart.ts'

export default {
  key: 'segments',
  icon: RiridaPieChart,
  load: () => import('#client/crm/segments/CustomerSegmentsSection.tsx'),
} satisfies CrmSection
