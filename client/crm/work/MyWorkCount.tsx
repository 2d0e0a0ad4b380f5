import { useMyFigures } from '#client/crm/work/useMyFigures.ts'
import { SidebarRowCount } from '#client/ui/sidebar/SidebarRow.tsx'

/** How many open deals, tickets and new leads the person has. */
export default function MyWorkCount() {
  const figures = useMyFigures()
  return <SidebarRowCount count={(figures && figures.deals + figures.tickets + figures.newLeads) || null} />
}
