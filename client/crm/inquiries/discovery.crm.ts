import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaMail } from '#client/ui/icons/RiridaMail.ts'

export default {
  key: 'discovery',
  icon: RiridaMail,
  needs: 'configure',
  load: () => import('#client/crm/inquiries/CrmDiscovery.tsx'),
  loadCount: () => import('#client/crm/inquiries/InquiryCount.tsx'),
} satisfies CrmSection
