/*
 * Describes the `overview` section for the CRM and imports its page when `load` is called.
 */
import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaBarChart } from '#client/ui/icons/RiridaBarChart.ts'

export default {
  key: 'overview',
  icon: RiridaBarChart,
  load: () => import('#client/crm/overview/CrmOverview.tsx'),
} satisfies CrmSection
