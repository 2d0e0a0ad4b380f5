/*
 * Adds a knowledge panel, imported on demand, to records of kind TICKET.
 */
import type { RecordSection } from '#client/crm/records/shared/RecordSection.ts'

export default {
  key: 'knowledge',
  order: 8,
  kinds: ['TICKET'],
  load: () => import('#client/crm/knowledge/TicketKnowledgePanel.tsx'),
} satisfies RecordSection
