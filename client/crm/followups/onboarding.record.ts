import type { RecordSection } from '#client/crm/records/shared/RecordSection.ts'

export default {
  key: 'onboarding',
  order: 8,
  kinds: ['DEAL'],
  load: () => import('#client/crm/followups/OnboardingPanel.tsx'),
} satisfies RecordSection
