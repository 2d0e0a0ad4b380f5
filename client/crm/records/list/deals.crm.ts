import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaHandshake } from '#client/ui/icons/RiridaHandshake.ts'

export default {
  key: 'deals',
  icon: RiridaHandshake,
  load: () => import('#client/crm/records/list/RecordList.tsx'),
  loadOne: () => import('#client/crm/records/page/RecordPage.tsx'),
} satisfies CrmSection
