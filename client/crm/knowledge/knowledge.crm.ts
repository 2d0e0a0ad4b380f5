/*
 * Registers the knowledge section of the CRM, whose screen is imported when `load` runs.
 */
import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaBook } from '#client/ui/icons/RiridaBook.ts'

export default {
  key: 'knowledge',
  icon: RiridaBook,
  load: () => import('#client/crm/knowledge/SupportKnowledge.tsx'),
} satisfies CrmSection
