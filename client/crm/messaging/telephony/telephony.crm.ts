import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaPhone } from '#client/ui/icons/RiridaPhone.ts'

export default {
  key: 'telephony',
  icon: RiridaPhone,
  load: () => import('#client/crm/messaging/telephony/CrmTelephony.tsx'),
} satisfies CrmSection
