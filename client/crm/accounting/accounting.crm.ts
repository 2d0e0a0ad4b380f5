/*
 * Describes the accounting section of the CRM, with dynamic imports that fetch its pages only when
 * they are asked for.
 */
import type { CrmSection } from '#client/crm/foundation/shared/CrmSection.ts'
import { RiridaReceipt } from '#client/ui/icons/RiridaReceipt.ts'

export default {
  key: 'accounting',
  icon: RiridaReceipt,
  load: () => import('#client/crm/accounting/AccountingReferences.tsx'),
  loadOne: () => import('#client/crm/accounting/ReferencePage.tsx'),
} satisfies CrmSection
