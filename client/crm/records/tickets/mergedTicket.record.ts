import type { RecordSection } from '#client/crm/records/shared/RecordSection.ts'

/** A ticket that was merged goes on elsewhere: whoever opens it learns that first. */
export default {
  key: 'merged-ticket',
  order: 0,
  kinds: ['TICKET'],
  isThere: ({ merged_into }) => !!merged_into,
  load: () => import('#client/crm/records/tickets/MergedTicket.tsx'),
} satisfies RecordSection
