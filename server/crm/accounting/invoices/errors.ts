import '#server/crm/accounting/invoices/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const notAccepted = refusal(409, 'INVOICE_NOT_ACCEPTED', 'Only accepted quotations can be invoiced.')
export const invoicedAlready = refusal(409, 'INVOICED_ALREADY', 'So much is not left to invoice: {0}')
export const nothingToInvoice = refusal(400, 'INVOICE_EMPTY', 'Choose what is to be invoiced, each item once.')
export const nothingIsLeft = refusal(
  409,
  'INVOICE_TOO_SMALL',
  'These items do not come to more than what is to be taken back of earlier invoices. Choose more of them.',
)
export const taxIsLeft = refusal(
  409,
  'INVOICE_TAX_MISSING',
  'Only a tax is left to invoice of these items: choose the one that the customer has accepted.',
)
export const accountUnreviewed = refusal(
  409,
  'INVOICE_ACCOUNT_UNREVIEWED',
  'The source of this account has changed. First review on the page of the customer whether it is still theirs.',
)
export const alreadySent = refusal(409, 'INVOICE_SENT', 'This draft is on its way already.')
