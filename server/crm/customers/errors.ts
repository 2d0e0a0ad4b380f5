import '#server/crm/customers/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const duplicateFound = refusal(
  409,
  'CRM_DUPLICATE_REVIEW_REQUIRED',
  'Another customer has the same phone number or email address. Say why both are right.',
)
export const noPhoneNumber = refusal(400, 'CRM_CONTACT_INVALID', '“{0}” is no phone number.')
export const noNumberThere = refusal(
  400,
  'CRM_CONTACT_INVALID',
  '“{0}” can be no phone number there. Is its country right?',
)
export const noEmailAddress = refusal(400, 'CRM_CONTACT_INVALID', '“{0}” is no email address.')
export const customerArchived = refusal(
  409,
  'CRM_CUSTOMER_ARCHIVED',
  'This customer is archived. Restore them to change them.',
)
