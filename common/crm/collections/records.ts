import type { Day } from '#common/core/days.ts'
import type { Decimal } from '#common/core/decimals.ts'
import type { Records } from '#common/core/records.ts'

export const PROMISE_STATES = ['OPEN', 'KEPT', 'BROKEN', 'CANCELLED'] as const
export type PromiseState = (typeof PROMISE_STATES)[number]

/** What a commission is taken from: what was collected of invoices so far, or what they come to without taxes. */
export const COMMISSION_BASES = ['OBSERVED_COLLECTED', 'OBSERVED_INVOICE_NET'] as const
export type CommissionBasis = (typeof COMMISSION_BASES)[number]

/** Which part of which revenue somebody should get: of the deals that they were the first to win within these days. */
export interface CommissionRule {
  label: string
  credited_email: string
  currency: string
  /** In which unit accounting counts the amounts. */
  amountUnit: string
  ratePercent: Decimal
  basis: CommissionBasis
  startsOn: Day
  endsOn: Day
  timezone: string
}

/** What a rule comes to. Nothing is posted anywhere. */
export interface CommissionReport {
  basisTotal: Decimal
  proposalTotal: Decimal
  /** So many invoices are in it. */
  invoices: number
  /** How many are not, by reason. */
  excluded: Record<string, number>
}

declare module '#common/core/records.ts' {
  interface Records {
    /** What a customer has said of an open invoice: when they will pay, and how much. It moves no money. */
    CrmPaymentPromise: {
      resource_id: string
      /** The deal, ticket or quotation with which it was noted. */
      record_id: string
      amount: Decimal
      promisedOn: Day
      state: PromiseState
      note: string
      /** What was open when it was noted. */
      outstanding?: Decimal | null
      /** Nothing else was noted of this invoice since. */
      is_current: boolean
    }
    CrmCommissionRule: CommissionRule
    /** What a rule came to when somebody looked at it. It never changes. */
    CrmCommissionProposal: { rule_id: string; rule: CommissionRule; report: CommissionReport }
  }
}

declare module '#common/crm/records/timeline.ts' {
  interface CrmActivities {
    PAYMENT_PROMISED: Pick<Records['CrmPaymentPromise'], 'amount' | 'promisedOn' | 'state' | 'note'> & {
      currency: string
      amountUnit: string
      /** Of the invoice. */
      number: string | null
    }
  }
}
