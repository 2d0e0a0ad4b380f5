import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaCoins } from '#client/ui/icons/RiridaCoins.ts'

export default {
  key: 'revenue-work',
  icon: RiridaCoins,
  load: () => import('#client/crm/collections/RevenueWorkPage.tsx'),
} satisfies CrmSection
