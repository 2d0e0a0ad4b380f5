/*
 * Registers the message templates as a CRM section; links name it by its key.
 */
import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaTemplates } from '#client/ui/icons/RiridaTemplates.ts'

export default {
  key: 'templates',
  icon: RiridaTemplates,
  load: () => import('#client/crm/messaging/templates/MessageTemplatesScreen.tsx'),
} satisfies CrmSection
