/*
 * Registers the data lifecycle section of the CRM with its key and icon.
 */
import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaFileClock } from '#client/ui/icons/RiridaFileClock.ts'

export default {
  key: 'data-lifecycle',
  icon: RiridaFileClock,
  // Imported on demand, so the page's code is fetched only when load is called.
  load: () => import('#client/crm/lifecycle/CrmDataLifecycle.tsx'),
} satisfies CrmSection
