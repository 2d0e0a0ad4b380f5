/*
 * Describes the contacts section, which loads the same list and customer modules as the companies
 * section does.
 */
import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaUser } from '#client/ui/icons/RiridaUser.ts'

export default {
  key: 'contacts',
  icon: RiridaUser,
  load: () => import('#client/crm/customers/CustomerList.tsx'),
  loadOne: () => import('#client/crm/customers/CustomerPage.tsx'),
} satisfies CrmSection
