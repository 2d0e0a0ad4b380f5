import { useApprovalWork } from '#client/crm/commercial/shared/useApprovalWork.ts'
import { SidebarRowCount } from '#client/ui/sidebar/SidebarRow.tsx'

/** How many quotations wait for the person's decision. */
export default function ApprovalCount() {
  const { records } = useApprovalWork()
  return <SidebarRowCount count={records.length || null} />
}
