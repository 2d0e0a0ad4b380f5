import type { RecordSection } from '#client/crm/records/shared/RecordSection.ts'

export default {
  key: 'invoices',
  order: 15,
  load: () => import('#client/crm/accounting/CaseFinanceReferences.tsx'),
} satisfies RecordSection
