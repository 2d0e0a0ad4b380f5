/*
 * Describes the service-effort section of a record; its panel is imported lazily.
 */
import type { RecordSection } from '#client/crm/records/shared/RecordSection.ts'

export default {
  key: 'service-effort',
  order: 120,
  load: () => import('#client/crm/records/tickets/ServiceEffortPanel.tsx'),
} satisfies RecordSection
