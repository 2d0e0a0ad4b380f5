import '#server/crm/records/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const fieldLocked = refusal(403, 'FIELD_LOCKED', 'Your role does not let you change this field.')
export const exportClosed = refusal(403, 'EXPORT_CLOSED', 'Your role does not let you export this.')
export const recordArchived = refusal(409, 'CRM_RECORD_ARCHIVED', 'This is archived. Restore it to change it.')
export const customerArchived = refusal(409, 'CRM_CUSTOMER_ARCHIVED', 'The customer “{0}” is archived.')
export const customerGone = refusal(409, 'CRM_CUSTOMER_GONE', 'This customer is no longer there.')
export const stageGone = refusal(409, 'CRM_STAGE_GONE', 'This stage is no longer in use. Please choose another one.')
export const queueGone = refusal(409, 'CRM_QUEUE_GONE', 'This queue is no longer in use. Please choose another one.')
export const quoteNotTyped = refusal(400, 'CRM_QUOTE_NOT_TYPED', 'A quotation changes only with what people do to it.')
export const leadConverted = refusal(409, 'CRM_LEAD_CONVERTED', 'This lead has become a deal already.')
