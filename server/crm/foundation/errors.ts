import '#server/crm/foundation/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const notInCrm = refusal(400, 'CRM_PERSON_UNKNOWN', 'Only people who use the CRM can be chosen, not {0}.')
