import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaPhone } from '#client/ui/icons/RiridaPhone.ts'

export default {
  key: 'phonebook',
  icon: RiridaPhone,
  load: () => import('#client/crm/customers/CustomerList.tsx'),
  loadOne: () => import('#client/crm/customers/CustomerPage.tsx'),
} satisfies CrmSection
