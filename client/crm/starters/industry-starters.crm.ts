import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaStore } from '#client/ui/icons/RiridaStore.ts'

export default {
  key: 'industry-starters',
  icon: RiridaStore,
  load: () => import('#client/crm/starters/CrmStarterConfigurations.tsx'),
} satisfies CrmSection
