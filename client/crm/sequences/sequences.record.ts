import type { RecordSection } from '#client/crm/records/shared/RecordSection.ts'

export default {
  key: 'sequences',
  order: 8,
  kinds: ['LEAD'],
  load: () => import('#client/crm/sequences/SequenceEnrollmentPanel.tsx'),
} satisfies RecordSection
