import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaHeadset } from '#client/ui/icons/RiridaHeadset.ts'

export default {
  key: 'tickets',
  icon: RiridaHeadset,
  load: () => import('#client/crm/records/list/RecordList.tsx'),
  loadCount: async () => ({ default: (await import('#client/crm/records/list/OpenCount.tsx')).OpenTickets }),
  loadOne: () => import('#client/crm/records/page/RecordPage.tsx'),
} satisfies CrmSection
