import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaDownload } from '#client/ui/icons/RiridaDownload.ts'

export default {
  key: 'report-jobs',
  icon: RiridaDownload,
  load: () => import('#client/crm/reports/CrmReportJobs.tsx'),
} satisfies CrmSection
