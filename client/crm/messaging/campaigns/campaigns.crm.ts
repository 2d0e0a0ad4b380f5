import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaSmartphone } from '#client/ui/icons/RiridaSmartphone.ts'

export default {
  key: 'campaigns',
  icon: RiridaSmartphone,
  load: () => import('#client/crm/messaging/campaigns/SmsCampaigns.tsx'),
} satisfies CrmSection
