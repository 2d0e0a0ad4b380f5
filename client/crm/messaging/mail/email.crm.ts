import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaMail } from '#client/ui/icons/RiridaMail.ts'

export default {
  key: 'email',
  icon: RiridaMail,
  load: () => import('#client/crm/messaging/mail/CrmEmailInbox.tsx'),
  loadCount: () => import('#client/crm/messaging/mail/EmailCount.tsx'),
} satisfies CrmSection
