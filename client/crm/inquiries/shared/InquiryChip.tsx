import { useNavigate } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/crm/inquiries/copy.ts'
import { useAssignedInquiries } from '#client/crm/inquiries/shared/useAssignedInquiries.ts'
import { Chip } from '#client/ui/kit/Chip.tsx'

/** Leads to the inquiries that wait for the person, if there are any. */
export function InquiryChip() {
  const t = useText()
  const navigate = useNavigate()
  const count = useAssignedInquiries().answer?.length
  if (!count) return null
  return (
    <Chip count={count} onClick={() => void navigate(createPageUrl('CRM', { section: 'discovery' }))}>
      {t('Web inquiries')}
    </Chip>
  )
}
