import { useAssignedInquiries } from '#client/crm/inquiries/shared/useAssignedInquiries.ts'
import { SidebarRowCount } from '#client/ui/sidebar/SidebarRow.tsx'

/** How many inquiries wait for the person. */
export default function InquiryCount() {
  return <SidebarRowCount count={useAssignedInquiries().answer?.length || null} />
}
