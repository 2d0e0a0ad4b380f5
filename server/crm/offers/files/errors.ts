import '#server/crm/offers/files/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const fileGone = refusal(
  409,
  'CRM_FILE_GONE',
  'This file is not there any more, or its task does not belong to this ticket.',
)
export const shareEnded = refusal(409, 'CRM_SHARE_ENDED', 'The customer does not follow this ticket any more.')
