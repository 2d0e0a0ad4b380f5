import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaFileSearch } from '#client/ui/icons/RiridaFileSearch.ts'

export default {
  key: 'discovery',
  icon: RiridaFileSearch,
  load: () => import('#client/crm/inquiries/CrmDiscovery.tsx'),
  loadCount: () => import('#client/crm/inquiries/InquiryCount.tsx'),
} satisfies CrmSection
