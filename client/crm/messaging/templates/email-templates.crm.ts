/*
 * Registers the email templates as a CRM section whose screen is loaded on demand.
 */
import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaTemplates } from '#client/ui/icons/RiridaTemplates.ts'

export default {
  key: 'email-templates',
  icon: RiridaTemplates,
  load: () => import('#client/crm/messaging/templates/EmailTemplatesScreen.tsx'),
} satisfies CrmSection
