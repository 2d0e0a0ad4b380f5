import '#server/crm/records/tickets/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const ticketMerged = refusal(409, 'CRM_TICKET_MERGED', '“{0}” was merged into another ticket. Undo that first.')
export const compositionOver = refusal(409, 'CRM_COMPOSITION_OVER', 'This was undone already.')
