/*
 * Describes one CRM section: its key, its icon, and a page imported on demand.
 */
import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaAi } from '#client/ui/icons/RiridaAi.ts'

export default {
  key: 'ai-assistance',
  icon: RiridaAi,
  load: () => import('#client/crm/assistance/CrmAiAssistance.tsx'),
} satisfies CrmSection
