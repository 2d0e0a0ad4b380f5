import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaRoute } from '#client/ui/icons/RiridaRoute.ts'

export default {
  key: 'automations',
  icon: RiridaRoute,
  load: () => import('#client/crm/automations/CrmWorkflows.tsx'),
} satisfies CrmSection
