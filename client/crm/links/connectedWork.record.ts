/*
 * Describes connected work as a section of a record, with its component loaded on demand.
 */
import type { RecordSection } from '#client/crm/records/shared/RecordSection.ts'

export default {
  key: 'connected-work',
  order: 100,
  load: () => import('#client/crm/links/ConnectedWork.tsx'),
} satisfies RecordSection
