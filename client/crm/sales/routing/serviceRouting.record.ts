/*
 * Adds the routing block to tickets, imported only when load is called.
 */
import type { RecordSection } from '#client/crm/records/shared/RecordSection.ts'

export default {
  key: 'service-routing',
  order: 6,
  kinds: ['TICKET'],
  load: () => import('#client/crm/sales/routing/TicketRouting.tsx'),
} satisfies RecordSection
