import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaStatusCheck } from '#client/ui/icons/RiridaStatusCheck.ts'

export default {
  key: 'stage-playbooks',
  icon: RiridaStatusCheck,
  load: () => import('#client/crm/sales/playbooks/CrmStagePlaybooks.tsx'),
} satisfies CrmSection
