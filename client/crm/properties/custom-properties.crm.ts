import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaSliders } from '#client/ui/icons/RiridaSliders.ts'

export default {
  key: 'custom-properties',
  icon: RiridaSliders,
  load: () => import('#client/crm/properties/CustomProperties.tsx'),
  loadOne: () => import('#client/crm/properties/EntryPage.tsx'),
} satisfies CrmSection
