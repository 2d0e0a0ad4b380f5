import type { PortalSection } from '#client/crm/portal/shared/PortalSection.ts'

/**
 * Checked with satisfies, which keeps the literal key and order in the type.
 */
export default {
  key: 'panel-support',
  order: 45,
  // Imported on demand, which keeps the screen out of the code that lists the sections.
  load: () => import('#client/crm/messaging/panel-support/PortalPanelSupport.tsx'),
} satisfies PortalSection
