/*
 * Describes one CRM section: its key, its icon, and a page imported on demand.
 */
import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaCode } from '#client/ui/icons/RiridaCode.ts'

export default {
  key: 'api-completion',
  icon: RiridaCode,
  load: () => import('#client/crm/api/CrmApiCompletion.tsx'),
} satisfies CrmSection
