/*
 * Declares the market section of the CRM, whose two pages are imported only when `load` or
 * `loadOne` is called.
 */
import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaStore } from '#client/ui/icons/RiridaStore.ts'

export default {
  key: 'market',
  icon: RiridaStore,
  load: () => import('#client/crm/market/MarketWorkflowsSection.tsx'),
  loadOne: () => import('#client/crm/payments/shared/PaymentPage.tsx'),
} satisfies CrmSection
