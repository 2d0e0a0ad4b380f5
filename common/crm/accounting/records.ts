import type { ConnectionState } from '#common/connections/connectionState.ts'
import { addDecimals, type Decimal } from '#common/core/decimals.ts'

/** What an accounting system can tell of: the kinds of its records. */
export const RESOURCE_TYPES = ['CUSTOMER_ACCOUNT', 'INVOICE', 'PAYMENT', 'CREDIT_NOTE'] as const
export type AccountingResourceType = (typeof RESOURCE_TYPES)[number]

/** How we hear of them. */
export const CONNECTION_MODES = ['REFERENCE_IMPORT', 'ODOO18', 'AUTHENTICATED_BRIDGE'] as const
export type AccountingMode = (typeof CONNECTION_MODES)[number]

/** What a team may do with a connection. Each of these includes reading. */
export const FINANCIAL_ACCESS_GRANTS = ['INVOICE_CREATE', 'READ', 'ASSOCIATE', 'INGEST'] as const
export type FinancialAccessGrant = (typeof FINANCIAL_ACCESS_GRANTS)[number]
export interface TeamAccess {
  team_id: string
  grants: FinancialAccessGrant[]
}

/** From a file that somebody has reviewed, from the accounting program itself, or from Odoo, which we ask. */
export const ORIGINS = ['MANUAL_SOURCE', 'AUTHENTICATED_BRIDGE', 'QUALIFIED_PROVIDER'] as const

/** What a status means to us, of an invoice or a credit note. All other words of an accounting system mean nothing here. */
export const INVOICE_STATES = ['DRAFT', 'POSTED', 'PAID', 'CANCELLED'] as const
export type InvoiceState = (typeof INVOICE_STATES)[number]

/** A line of an invoice. What the source does not say is missing, and never 0. */
export interface InvoiceLine {
  productCode?: string | null
  quantity?: Decimal | null
  unit?: string | null
  net?: Decimal | null
  cost?: Decimal | null
}

/** Money that has come for an invoice, in its currency: of a transfer for several only what went to this one. */
export interface InvoiceReceipt {
  amount: Decimal
  on?: string | null
}

/** What an accounting system says of a record, as it has said it. What it does not say is unknown, and never 0. */
export interface AccountingFacts {
  status: string
  number?: string | null
  label?: string | null
  /** Such as EUR. */
  currency?: string | null
  /** In what the amounts are counted, such as TOMAN. */
  amountUnit?: string | null
  total?: Decimal | null
  paid?: Decimal | null
  outstanding?: Decimal | null
  /** Whose it is, by the id of their account there. */
  accountExternalId?: string | null
  /** For which invoice it is. */
  invoiceExternalId?: string | null
  // Days.
  issuedOn?: string | null
  dueOn?: string | null
  paidOn?: string | null
  /** Without taxes. */
  net?: Decimal | null
  /** Of an account. */
  creditLimit?: Decimal | null
  lines?: InvoiceLine[] | null
  /** All money that has come for an invoice. What a credit note has settled is in `paid` alone. */
  receipts?: InvoiceReceipt[] | null
}

/** The same with when it was true, and from where we know. */
export interface Observed extends AccountingFacts {
  connection_id: string
  resourceType: AccountingResourceType
  /** Its id in the accounting system. */
  externalId: string
  /** Under which name the source was read, such as a branch. */
  sourceScope: string
  /** The source gives this a new value when it begins anew, so that its ids may mean others. */
  sourceGeneration: string
  /** Stands for just these facts: the source gives each change another one. */
  sourceVersion: string
  /** When it was so. */
  asOf: string
  observedAt: string
  /** Counted from 1 for each record of the accounting system. */
  observation: number
  origin: (typeof ORIGINS)[number]
  /** The file that has said so. */
  evidence?: { format: 'JSON' | 'CSV'; sha256: string } | null
}

/** The money that has come. What a credit note has settled is none, though some systems count it as paid. */
export const moneyOf = ({ paid, receipts }: Pick<AccountingFacts, 'paid' | 'receipts'>) =>
  receipts ? addDecimals(['0', ...receipts.map(({ amount }) => amount)]) : paid

/** The source as somebody has looked at it last: see `needsReview`. */
export interface ReviewedSource {
  sourceGeneration: number
  sourceIdentityRevision: number
}

declare module '#common/core/records.ts' {
  interface Records {
    /** An accounting system, and a company in it. Its teams read it, and all that we have heard from there. */
    CrmAccountingConnection: ConnectionState & {
      name: string
      mode: AccountingMode
      providerInstance: string
      legalEntityNamespace: string
      /** Nothing more comes in, and nothing is bound to it. What we know stays. */
      disconnected: boolean
      /** Rises with new credentials: whoever was bound to something there before looks again whether that is still the same. */
      sourceGeneration: number
      access: TeamAccess[]
      /** Of Odoo: which company of the setting `ODOO` it is, and whether drafts of invoices may be made there. */
      profileId?: string | null
      makesInvoices?: boolean
    }
    /** How many rows a workspace has brought in on a day: there is a limit. */
    CrmAccountingIntake: { day: string; rows: number }
    /** What we know last of a record of the accounting system: an account, an invoice, a payment or a credit note. */
    CrmAccountingResource: Observed & {
      /** The account in which it stands: that itself too. We may not know more of it yet. */
      account_id?: string | null
      /** The invoice for which it is. */
      invoice_id?: string | null
      /** What the status means, if we know the word. */
      state?: InvoiceState | null
      /** Of an invoice: something is left to pay, as far as we know. */
      is_open?: boolean
      /** Rises when the source has begun anew. */
      sourceIdentityRevision: number
    }
    /** What was said of it at some time. It never changes. */
    CrmAccountingObservation: Observed & { resource_id: string; account_id?: string | null }
    /** One profile of a customer, and their account in an accounting system. */
    CrmAccountingBinding: {
      customer_id: string
      connection_id: string
      /** The account: all that stands in it is this customer's. */
      resource_id: string
      retired: boolean
      reviewed: ReviewedSource
      /** Up to when we have read there what was invoiced and paid, where we ask ourselves. */
      read_at?: string | null
      /** The customer was erased: nobody hears any more what they were called there. */
      isErased?: boolean
    }
    /** What a deal, ticket or quotation has to do with an invoice or payment. */
    CrmAccountingLink: {
      record_id: string
      connection_id: string
      binding_id: string
      resource_id: string
      /** The version of a quotation that was chosen with it. */
      quoteVersionId?: string | null
      retired: boolean
      reviewed: ReviewedSource
    }
  }
}

/** What a status means, in whatever case. */
export const stateOf = (status: string) => INVOICE_STATES.find(state => state === status.trim().toUpperCase()) ?? null

/** The source has begun anew since somebody has looked whether this is still the same. */
export const needsReview = (
  { reviewed }: { reviewed: ReviewedSource },
  connection: Pick<ReviewedSource, 'sourceGeneration'>,
  resource: Pick<ReviewedSource, 'sourceIdentityRevision'>,
) =>
  reviewed.sourceGeneration !== connection.sourceGeneration ||
  reviewed.sourceIdentityRevision !== resource.sourceIdentityRevision
