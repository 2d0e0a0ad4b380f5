import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaLandmark } from '#client/ui/icons/RiridaLandmark.ts'

export default {
  key: 'iran-accounting',
  icon: RiridaLandmark,
  load: () => import('#client/crm/accounting/apps/AccountingApps.tsx'),
} satisfies CrmSection
