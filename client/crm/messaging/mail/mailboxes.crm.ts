import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaMailPlus } from '#client/ui/icons/RiridaMailPlus.ts'

export default {
  key: 'mailboxes',
  icon: RiridaMailPlus,
  load: () => import('#client/crm/messaging/mail/CrmMailboxes.tsx'),
} satisfies CrmSection
