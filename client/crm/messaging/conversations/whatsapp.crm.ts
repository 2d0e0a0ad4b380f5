import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaChat } from '#client/ui/icons/RiridaChat.ts'

export default {
  key: 'whatsapp',
  icon: RiridaChat,
  skeleton: 'mail',
  load: () => import('#client/crm/messaging/conversations/Chats.tsx'),
  loadCount: async () => ({
    default: (await import('#client/crm/messaging/conversations/ChatCount.tsx')).WhatsAppCount,
  }),
} satisfies CrmSection
