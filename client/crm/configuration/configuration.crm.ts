import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaWorkflow } from '#client/ui/icons/RiridaWorkflow.ts'

export default {
  key: 'configuration',
  icon: RiridaWorkflow,
  load: () => import('#client/crm/configuration/CrmConfiguration.tsx'),
} satisfies CrmSection
