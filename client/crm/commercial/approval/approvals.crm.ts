import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaFileCheck } from '#client/ui/icons/RiridaFileCheck.ts'

export default {
  key: 'approvals',
  icon: RiridaFileCheck,
  load: () => import('#client/crm/commercial/approval/QuotationApprovalWork.tsx'),
  loadCount: () => import('#client/crm/commercial/approval/ApprovalCount.tsx'),
} satisfies CrmSection
