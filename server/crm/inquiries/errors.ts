import '#server/crm/inquiries/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const inquiryUsed = refusal(409, 'INQUIRY_USED', 'A lead or ticket was made of this already.')
export const inquiryLeft = refusal(409, 'INQUIRY_LEFT', 'This inquiry is no longer yours.')
export const inquiryElsewhere = refusal(
  409,
  'INQUIRY_ELSEWHERE',
  'Another workspace has this inquiry. Revoke that first.',
)
export const noRecipient = refusal(409, 'INQUIRY_RECIPIENT', 'This person does not manage the CRM of that workspace.')
