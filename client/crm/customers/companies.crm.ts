/*
 * Describes the companies section as plain data; its list and customer page load on demand through
 * dynamic imports.
 */
import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaBriefcase } from '#client/ui/icons/RiridaBriefcase.ts'

export default {
  key: 'companies',
  icon: RiridaBriefcase,
  load: () => import('#client/crm/customers/CustomerList.tsx'),
  loadOne: () => import('#client/crm/customers/CustomerPage.tsx'),
} satisfies CrmSection
