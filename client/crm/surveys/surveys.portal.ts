import type { PortalSection } from '#client/crm/portal/shared/PortalSection.ts'

export default {
  key: 'surveys',
  order: 40,
  load: () => import('#client/crm/surveys/PortalSurveys.tsx'),
  loadOne: () => import('#client/crm/surveys/PortalSurvey.tsx'),
} satisfies PortalSection
