import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaTag } from '#client/ui/icons/RiridaTag.ts'

export default {
  key: 'pricing',
  icon: RiridaTag,
  load: () => import('#client/crm/commercial/pricing/PriceBooks.tsx'),
} satisfies CrmSection
