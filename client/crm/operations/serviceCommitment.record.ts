import type { RecordSection } from '#client/crm/records/shared/RecordSection.ts'

export default {
  key: 'service-commitment',
  order: 7,
  kinds: ['TICKET'],
  load: () => import('#client/crm/operations/ServiceCommitmentPanel.tsx'),
} satisfies RecordSection
