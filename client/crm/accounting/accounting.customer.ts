/*
 * Describes the accounting part of a customer, whose code is loaded on demand.
 */
import type { CustomerSection } from '#client/crm/customers/shared/CustomerSection.ts'

export default {
  key: 'accounting',
  order: 15,
  load: () => import('#client/crm/accounting/CustomerAccounting.tsx'),
} satisfies CustomerSection
