import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'

/** Of which quotation this is a new version. Without one it is a new quotation: for a deal, to amend an accepted one, or for anybody. */
export interface QuoteEditing {
  record_id?: string
  deal_id?: string
  amends_id?: string
}

/** Writes down what a customer is offered. */
export const openQuoteEditor = createCrmDialog<QuoteEditing>(() => import('#client/crm/commercial/QuoteEditor.tsx'))
