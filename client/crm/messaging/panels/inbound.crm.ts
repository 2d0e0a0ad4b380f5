import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaPlainInbox } from '#client/ui/icons/RiridaPlainInbox.ts'

export default {
  key: 'inbound',
  icon: RiridaPlainInbox,
  load: () => import('#client/crm/messaging/panels/InboundTriageScreen.tsx'),
  loadCount: () => import('#client/crm/messaging/panels/TextCount.tsx'),
} satisfies CrmSection
