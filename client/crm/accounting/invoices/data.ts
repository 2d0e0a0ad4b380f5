import { callable } from '#client/core/data/serverFunctions.ts'
import { createCrmDialog } from '#client/crm/foundation/shared/createCrmDialog.tsx'
import * as functions from '#common/crm/accounting/invoices/functions.ts'
import type { InvoiceOptions } from '#common/crm/accounting/invoices/functions.ts'

export const {
  cancelInvoice,
  invoiceChoices,
  invoiceCreate,
  invoiceHistory,
  invoiceOptions,
  invoiceReview,
  invoiceStatus,
  observeInvoice,
  readOverInvoiced,
  reconcileInvoice,
} = callable(functions)

/** Has an accepted quotation, or a part of it, invoiced. */
export const openDraftInvoice = createCrmDialog<{ options: InvoiceOptions }>(
  () => import('#client/crm/accounting/invoices/DraftInvoiceDialog.tsx'),
)
