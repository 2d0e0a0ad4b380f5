import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaSecurity } from '#client/ui/icons/RiridaSecurity.ts'

export default {
  key: 'commercial-policy',
  icon: RiridaSecurity,
  load: () => import('#client/crm/commercial/approval/ApprovalPolicySection.tsx'),
} satisfies CrmSection
