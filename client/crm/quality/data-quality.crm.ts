import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaCopyCheck } from '#client/ui/icons/RiridaCopyCheck.ts'

export default {
  key: 'data-quality',
  icon: RiridaCopyCheck,
  load: () => import('#client/crm/quality/DataQualityWorklist.tsx'),
} satisfies CrmSection
