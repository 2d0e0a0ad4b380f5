/*
 * Describes a section for records of kind TICKET; its panel is imported lazily.
 */
import type { RecordSection } from '#client/crm/records/shared/RecordSection.ts'

export default {
  key: 'ticket-composition',
  order: 110,
  kinds: ['TICKET'],
  load: () => import('#client/crm/records/tickets/TicketCompositionPanel.tsx'),
} satisfies RecordSection
