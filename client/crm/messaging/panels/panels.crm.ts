import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaSmartphone } from '#client/ui/icons/RiridaSmartphone.ts'

export default {
  key: 'panels',
  icon: RiridaSmartphone,
  load: () => import('#client/crm/messaging/panels/SmsPanelsScreen.tsx'),
} satisfies CrmSection
