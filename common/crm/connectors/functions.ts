import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Connector } from '#common/crm/connectors/connectors.ts'

/** The connections that the caller reads, with what they have started there. */
export const listConnectors = read<(input: object) => Connector[]>({ staleIfError: false })

/** Whether drafts of invoices leave for Odoo. Those that wait do so until they may. */
export const switchInvoicing =
  change<
    (input: { connection_id: string; revision: string; enabled: boolean }) => RecordOf<'CrmAccountingConnection'>
  >()
