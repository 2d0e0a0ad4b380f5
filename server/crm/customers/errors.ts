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
export const noExtension = refusal(400, 'CRM_CONTACT_INVALID', '“{0}” is no extension. Write its digits alone.')
export const noEmailAddress = refusal(400, 'CRM_CONTACT_INVALID', '“{0}” is no email address.')
export const customerArchived = refusal(
  409,
  'CRM_CUSTOMER_ARCHIVED',
  'This customer is archived. Restore them to change them.',
)
export const customerErased = refusal(409, 'CRM_CUSTOMER_ERASED', 'This customer was erased, and can not be restored.')
export const reviewChanged = refusal(
  409,
  'CRM_IDENTITY_CHANGED',
  'These customers have changed since you reviewed them. Please review them again.',
)
export const sameCustomer = refusal(409, 'CRM_SAME_CUSTOMER', 'These profiles belong to the same customer already.')
export const profileOfOthers = refusal(
  403,
  'CRM_PROFILE_OF_OTHERS',
  '“{0}” belongs to a colleague. Whoever manages the CRM can do this.',
)
export const otherKind = refusal(409, 'CRM_OTHER_KIND', 'A person and a company can not be the same customer.')
export const tooManyProfiles = refusal(409, 'CRM_TOO_MANY_PROFILES', 'A customer can have up to {0} profiles.')
export const separatedAlready = refusal(409, 'CRM_SEPARATED', 'These profiles have been separated already.')
export const tooManyRelationships = refusal(
  409,
  'CRM_TOO_MANY_RELATIONSHIPS',
  'A customer can have up to {0} relationships.',
)
export const retirementUnexplained = refusal(
  400,
  'CRM_RETIREMENT_UNEXPLAINED',
  'Say why a phone number or email address is taken out.',
)
