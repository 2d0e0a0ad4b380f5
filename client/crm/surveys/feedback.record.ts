import type { RecordSection } from '#client/crm/records/shared/RecordSection.ts'

export default {
  key: 'customer-feedback',
  order: 70,
  load: () => import('#client/crm/surveys/CustomerFeedbackPanel.tsx'),
} satisfies RecordSection
