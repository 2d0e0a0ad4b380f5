import '#server/crm/segments/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const tooManySegments = refusal(409, 'CRM_SEGMENTS_FULL', 'There is room for {0} of these. Delete one first.')
export const sharedByOther = refusal(
  403,
  'CRM_SEGMENT_SHARED',
  'Somebody else has made this segment. Only they can keep it to themselves.',
)
