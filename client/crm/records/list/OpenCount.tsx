import { useRecords } from '#client/core/data/useRecords.ts'
import { SidebarRowCount } from '#client/ui/sidebar/SidebarRow.tsx'
import { isTicketOver, TICKET_STATUSES } from '#common/crm/records/recordLabels.ts'

const open = ['OPEN', ...TICKET_STATUSES.filter(status => !isTicketOver(status))]

/** How many deals or tickets are open of those that the person may see. Both are counted together. */
export function OpenCount({ kind }: { kind: 'DEAL' | 'TICKET' }) {
  const { counts } = useRecords('CrmRecord', {
    query: { kind: ['DEAL', 'TICKET'], status: open, archived_at: null },
    countBy: 'kind',
    projection: 'row',
    limit: 1,
  })
  return <SidebarRowCount count={counts?.[kind] || null} />
}

export const OpenDeals = () => <OpenCount kind="DEAL" />
export const OpenTickets = () => <OpenCount kind="TICKET" />
