/*
 * Describes the agent queue as a CRM section, whose page is imported only once `load` is called.
 */
import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaHourglass } from '#client/ui/icons/RiridaHourglass.ts'

export default {
  key: 'agent-queue',
  icon: RiridaHourglass,
  load: () => import('#client/crm/operations/CrmAgentQueue.tsx'),
} satisfies CrmSection
