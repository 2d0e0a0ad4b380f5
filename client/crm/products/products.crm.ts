import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaPackage } from '#client/ui/icons/RiridaPackage.ts'

export default {
  key: 'products',
  icon: RiridaPackage,
  load: () => import('#client/crm/products/ProductList.tsx'),
  loadOne: () => import('#client/crm/products/ProductPage.tsx'),
} satisfies CrmSection
