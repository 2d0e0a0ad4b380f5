import type { Decimal } from '#common/core/decimals.ts'
import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { AccountingImportBody } from '#common/crm/accounting/importFormat.ts'
import type { AccountingMode, TeamAccess } from '#common/crm/accounting/records.ts'
import type { ReviewedRow } from '#common/crm/accounting/reviewedRows.ts'

/** What a customer owes in one currency. Amounts in other units are never added up. */
export interface Balance {
  /** Empty if the source does not say it. */
  currency: string
  amountUnit: string
  owed: Decimal
  /** Open invoices. */
  invoices: number
  /** Of these, so many do not say what is left to pay. */
  unknown: number
  /** And so many should have been paid before today. */
  late: number
}

/** What a customer owes, by the id of any of their profiles, as far as the caller may read the accounts. */
export const getBalances = read<(input: { customer_id: string }) => Balance[]>()

/** What a file would do, all of it or nothing. `reviewHash` stands for that. */
export interface ImportPreview {
  reviewHash: string
  rows: ReviewedRow[]
  /** So many invoices have a status whose meaning we do not know: they are collected, but count for no target. */
  unknownStatuses: number
}

type Import = AccountingImportBody & { connection_id: string }

/** For whoever may bring in what an accounting system says. */
export const importPreview = read<(input: Import) => ImportPreview>({ isDirect: true })
export const importCommit = change<(input: Import & { reviewHash: string }) => { stored: number }>()

/** For whoever configures the CRM. */
export const createConnection =
  change<
    (input: {
      name: string
      mode: AccountingMode
      providerInstance: string
      legalEntityNamespace: string
      teamId?: string | null
    }) => RecordOf<'CrmAccountingConnection'>
  >()
export const saveConnection =
  change<(input: { connection_id: string; revision: string; name: string }) => RecordOf<'CrmAccountingConnection'>>()
/** What its teams may do with a connection from now on. */
export const saveAccess =
  change<
    (input: { connection_id: string; revision: string; access: TeamAccess[] }) => RecordOf<'CrmAccountingConnection'>
  >()

/** The account of a customer. With a binding it is that one, looked at once more. */
export interface BoundAccount {
  customer_id: string
  resource_id: string
  binding_id?: string
}
/** What an association is about, before somebody confirms it. */
export interface AssociationReview {
  reviewHash: string
  resource: RecordOf<'CrmAccountingResource'>
}
export const reviewBinding = read<(input: BoundAccount) => AssociationReview>({ isDirect: true })
export const saveBinding = change<(input: BoundAccount & { reviewHash: string }) => RecordOf<'CrmAccountingBinding'>>()

/** Ends an association, brings it back, or confirms that it still holds. */
export interface BindingLifecycle {
  binding_id: string
  retired: boolean
}
export const reviewBindingLifecycle = read<(input: BindingLifecycle) => AssociationReview>({ isDirect: true })
export const bindingLifecycle =
  change<(input: BindingLifecycle & { reviewHash: string }) => RecordOf<'CrmAccountingBinding'>>()
