import type { Day } from '#common/core/days.ts'
import type { Decimal } from '#common/core/decimals.ts'
import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { AccountingImportBody } from '#common/crm/accounting/importFormat.ts'
import type { AccountingMode, FinancialAccessGrant, TeamAccess } from '#common/crm/accounting/records.ts'
import type { RowGroup } from '#common/crm/accounting/reviewedRows.ts'

/** What a customer owes in one currency. Amounts in other units are never added up. */
export interface Balance {
  /** Empty if the source does not say it. */
  currency: string
  amountUnit: string
  owed: Decimal
  /** So much of it was paid online, and is not booked yet. Missing if there is none. */
  paidOnline?: Decimal
  /** So much was credited, and is set against no invoice yet. Missing if there is none. */
  credited?: Decimal
  /** Open invoices. */
  invoices: number
  /** Of these, so many do not say what is left to pay. */
  unknown: number
  /** And so many should have been paid before today. */
  late: number
  /** It counts an account of which nobody knows whether it is still theirs: see `needsReview`. */
  reviewRequired: boolean
}

/** What a customer owes, by the id of any of their profiles, as far as the caller may read the accounts. */
export const getBalances = read<(input: { customer_id: string; today: Day }) => Balance[]>()

/** What a file would do, all of it or nothing. `reviewHash` stands for that. */
export interface ImportPreview {
  reviewHash: string
  /** What blocks all others comes first. */
  groups: RowGroup[]
  /** So many invoices have a status whose meaning we do not know: they are collected, but count for no target. */
  unknownStatuses: number
}

/** What the caller may do with each connection that they read, by its id. */
export type FinancialGrants = Record<string, FinancialAccessGrant[]>
export const financialGrants = read<(input: object) => FinancialGrants>()

/** Under which names the source of a connection was read. */
export const scopes = read<(input: { connection_id: string }) => string[]>()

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

/** Another way to hear of a connection, or its end. Nothing changes in the accounting system. */
export interface ConnectionLifecycle {
  connection_id: string
  disconnected: boolean
  mode: AccountingMode
}
export const reviewConnection = read<
  (input: ConnectionLifecycle) => {
    reviewHash: string
    /** So much is bound to it, and goes on being shown. */
    accounts: number
  }
>({ isDirect: true })
export const connectionLifecycle =
  change<(input: ConnectionLifecycle & { reviewHash: string }) => RecordOf<'CrmAccountingConnection'>>()

/** An invoice or the like that belongs to a deal, ticket or quotation. */
export interface FinanceReference {
  id: string
  connection: { id: string; name: string }
  resource: RecordOf<'CrmAccountingResource'>
  retired: boolean
  /** The source has begun anew since somebody has looked whether it is still the same. */
  reviewRequired: boolean
  quoteVersionId?: string | null
  canEdit: boolean
}
/** What a record has to do with accounting, as far as the caller may read both. */
export const links = read<(input: { record_id: string }) => FinanceReference[]>()

export interface LinkedResource {
  record_id: string
  resource_id: string
  quoteVersionId?: string | null
}
export const reviewLink = read<(input: LinkedResource) => AssociationReview>({ isDirect: true })
export const saveLink = change<(input: LinkedResource & { reviewHash: string }) => { id: string }>()

export interface LinkLifecycle {
  record_id: string
  reference_id: string
  retired: boolean
}
export const reviewLinkLifecycle = read<(input: LinkLifecycle) => AssociationReview>({ isDirect: true })
export const linkLifecycle = change<(input: LinkLifecycle & { reviewHash: string }) => { id: string }>()

/** Companies at Odoo that this workspace may connect. */
export const providerProfiles = read<(input: object) => { id: string; name: string }[]>()

export interface OdooCredentials {
  login: string
  apiKey: string
  /** Drafts of invoices may be made there. */
  enabled: boolean
}
/** Connects a company at Odoo, once it lets us in. */
export const connectProvider =
  change<(input: OdooCredentials & { profileId: string; name: string }) => RecordOf<'CrmAccountingConnection'>>()
/** Gives it new credentials: whoever was bound there before is looked at again. */
export const configureProvider =
  change<(input: OdooCredentials & { connection_id: string }) => RecordOf<'CrmAccountingConnection'>>()

/** Customers at Odoo whose name has these words. */
export const bindingChoices = change<
  (input: { connection_id: string; q: string }) => { externalId: string; label: string }[]
>({ isDirect: true, isRead: () => true })
/** Makes one of them known here, so that it can be bound. */
export const takeAccount = change<(input: { connection_id: string; externalId: string }) => { resource_id: string }>({
  cooldownMs: 0,
})
