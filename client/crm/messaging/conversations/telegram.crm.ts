import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaSend } from '#client/ui/icons/RiridaSend.ts'

export default {
  key: 'telegram',
  icon: RiridaSend,
  skeleton: 'mail',
  load: () => import('#client/crm/messaging/conversations/Chats.tsx'),
  loadCount: async () => ({
    default: (await import('#client/crm/messaging/conversations/ChatCount.tsx')).TelegramCount,
  }),
} satisfies CrmSection
