import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaDashboard } from '#client/ui/icons/RiridaDashboard.ts'

export default {
  key: 'reports',
  icon: RiridaDashboard,
  load: () => import('#client/crm/reports/CrmReports.tsx'),
} satisfies CrmSection
