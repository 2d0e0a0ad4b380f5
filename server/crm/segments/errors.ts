import '#server/crm/segments/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const tooManySegments = refusal(409, 'CRM_SEGMENTS_FULL', 'There is room for {0} of these. Delete one first.')
