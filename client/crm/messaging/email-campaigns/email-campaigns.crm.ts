import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaMail } from '#client/ui/icons/RiridaMail.ts'

export default {
  key: 'email-campaigns',
  icon: RiridaMail,
  load: () => import('#client/crm/messaging/email-campaigns/EmailCampaigns.tsx'),
} satisfies CrmSection
