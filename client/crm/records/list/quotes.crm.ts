import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaReceipt } from '#client/ui/icons/RiridaReceipt.ts'

export default {
  key: 'quotes',
  icon: RiridaReceipt,
  load: () => import('#client/crm/records/list/RecordList.tsx'),
  loadOne: () => import('#client/crm/records/page/RecordPage.tsx'),
} satisfies CrmSection
