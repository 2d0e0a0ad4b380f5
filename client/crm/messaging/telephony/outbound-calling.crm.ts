import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaPhoneCall } from '#client/ui/icons/RiridaPhoneCall.ts'

export default {
  key: 'outbound-calling',
  icon: RiridaPhoneCall,
  load: () => import('#client/crm/messaging/telephony/CrmOutboundCalling.tsx'),
} satisfies CrmSection
