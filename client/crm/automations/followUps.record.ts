import type { RecordSection } from '#client/crm/records/shared/RecordSection.ts'

export default {
  key: 'automated-follow-ups',
  order: 70,
  load: () => import('#client/crm/automations/AutomatedFollowUps.tsx'),
} satisfies RecordSection
