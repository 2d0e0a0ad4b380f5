import '#server/crm/foundation/offline/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const packExpired = refusal(409, 'CRM_PACK_EXPIRED', 'This offline pack has expired. Prepare a fresh one.')
export const noteThere = refusal(409, 'CRM_NOTE_THERE', 'This note already stands on the record.')
