import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaSprout } from '#client/ui/icons/RiridaSprout.ts'

export default {
  key: 'leads',
  icon: RiridaSprout,
  load: () => import('#client/crm/records/list/RecordList.tsx'),
  loadOne: () => import('#client/crm/records/page/RecordPage.tsx'),
} satisfies CrmSection
