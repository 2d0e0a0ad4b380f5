import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaLanguages } from '#client/ui/icons/RiridaLanguages.ts'

export default {
  key: 'locale',
  icon: RiridaLanguages,
  skeleton: 'form',
  load: () => import('#client/crm/foundation/CrmLocaleOfflineSettings.tsx'),
} satisfies CrmSection
