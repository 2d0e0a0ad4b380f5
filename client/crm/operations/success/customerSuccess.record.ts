import type { RecordSection } from '#client/crm/records/shared/RecordSection.ts'

export default {
  key: 'customer-success',
  order: 9,
  kinds: ['DEAL'],
  isThere: ({ status }) => status === 'WON',
  load: () => import('#client/crm/operations/success/CustomerSuccessPanel.tsx'),
} satisfies RecordSection
