import '#server/crm/operations/agreements/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const wrongValidity = refusal(
  400,
  'CRM_SERVICE_VALIDITY_INPUT',
  'An agreement ends after it has begun, and not in the past.',
)
export const tooManyPeriods = refusal(
  409,
  'CRM_SERVICE_PERIODS',
  'There are {0} agreements already that are still to count. Publish one that covers their time.',
)
export const accountArchived = refusal(
  409,
  'CRM_SERVICE_ACCOUNT_ARCHIVED',
  'This service account is archived. Take it out of the archive first.',
)
export const productGone = refusal(
  409,
  'CRM_PRODUCT_GONE',
  'This product or service is no longer in use. Please choose another one.',
)
export const notCovered = refusal(
  409,
  'CRM_SERVICE_NOT_COVERED',
  'This service account does not cover its customer now. Please look at it again.',
)
