import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaSettings } from '#client/ui/icons/RiridaSettings.ts'

export default {
  key: 'get-started',
  icon: RiridaSettings,
  load: () => import('#client/crm/configuration/CrmSetup.tsx'),
} satisfies CrmSection
