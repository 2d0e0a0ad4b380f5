import { refusal } from '#server/core/errors.ts'

export const documentChanged = refusal(409, 'DOCUMENT_CHANGED', 'This item changed. Refresh and try again.')
export const tagLimit = refusal(
  409,
  'DOCUMENT_BATCH_TAG_LIMIT',
  '“{0}” would exceed 20 tags. Add fewer tags; no items were changed.',
)
export const fieldsChanged = refusal(
  409,
  'DOCUMENT_FIELDS_CHANGED',
  'Somebody has changed the fields of this library meanwhile. Please look at them again.',
)
export const sourceUnavailable = refusal(409, 'DOCUMENT_SOURCE_UNAVAILABLE', 'The source of this file is unavailable.')
export const tooDeep = refusal(409, 'DOCUMENT_TOO_DEEP', 'Folders can lie at most {0} deep.')
export const movedIntoItself = refusal(409, 'DOCUMENT_MOVE_LOOP', 'A folder can not be moved into itself.')
