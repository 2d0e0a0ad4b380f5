import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaChecks } from '#client/ui/icons/RiridaChecks.ts'

export default {
  key: 'my-work',
  icon: RiridaChecks,
  load: () => import('#client/crm/work/CrmDailyWork.tsx'),
  loadCount: () => import('#client/crm/work/MyWorkCount.tsx'),
} satisfies CrmSection
