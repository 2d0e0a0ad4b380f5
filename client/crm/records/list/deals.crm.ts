import { preloadRecords } from '#client/core/data/preloadRecords.ts'
import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaHandshake } from '#client/ui/icons/RiridaHandshake.ts'

export default {
  key: 'deals',
  icon: RiridaHandshake,
  // Most people see them on a board, which begins with its stages.
  load: async () => {
    preloadRecords('CrmPipeline', { sort: 'created_date' })()
    const [list] = await Promise.all([
      import('#client/crm/records/list/RecordList.tsx'),
      import('#client/crm/records/list/DealBoard.tsx'),
    ])
    return list
  },
  loadCount: async () => ({ default: (await import('#client/crm/records/list/OpenCount.tsx')).OpenDeals }),
  loadOne: () => import('#client/crm/records/page/RecordPage.tsx'),
} satisfies CrmSection
