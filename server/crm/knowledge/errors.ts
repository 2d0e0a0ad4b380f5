import '#server/crm/knowledge/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const alreadyRegistered = refusal(
  409,
  'CRM_KNOWLEDGE_ALREADY_REGISTERED',
  'This document was added already. You find it in the list.',
)
export const sourceChanged = refusal(
  409,
  'CRM_KNOWLEDGE_SOURCE_CHANGED',
  'The document has changed since you read it. Please read it again.',
)
export const reviewRequired = refusal(
  409,
  'CRM_KNOWLEDGE_REVIEW_REQUIRED',
  'Somebody has to check this guidance before it is used.',
)
export const sourceTooLarge = refusal(
  409,
  'CRM_KNOWLEDGE_SOURCE_TOO_LARGE',
  'This document is too long to be published. Divide it into several.',
)
export const sourceEmpty = refusal(
  409,
  'CRM_KNOWLEDGE_UNSUPPORTED_SOURCE',
  'This document has no text that could be published.',
)
export const notForThisQueue = refusal(
  409,
  'CRM_KNOWLEDGE_ASSOCIATION_CHANGED',
  'This guidance is not for the queue of this ticket.',
)
export const queueGone = refusal(409, 'CRM_KNOWLEDGE_QUEUE_GONE', 'One of these queues is not in use any more.')
export const tooManyReleases = refusal(
  409,
  'CRM_KNOWLEDGE_RELEASES_FULL',
  'Too many articles are published. Revoke one first.',
)
