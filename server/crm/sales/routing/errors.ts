import '#server/crm/sales/routing/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const ticketOver = refusal(409, 'CRM_TICKET_OVER', 'This ticket is closed: nobody has to get it.')
