import type { Day } from '#common/core/days.ts'
import type { Decimal } from '#common/core/decimals.ts'
import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Page } from '#common/core/search.ts'
import type { CommissionReport, CommissionRule, PromiseState } from '#common/crm/collections/records.ts'
import type { CrmRecordKind } from '#common/crm/records/records.ts'

/** An invoice of which something is left to pay, with the record to which it is linked. */
export interface CollectionRow {
  /** The invoice. */
  id: string
  recordId: string
  recordKind: CrmRecordKind
  recordTitle: string
  customer_id: string
  number: string | null
  /** Unknown if accounting does not say it. */
  outstanding: Decimal | null
  paid: Decimal | null
  total: Decimal | null
  currency: string
  amountUnit: string
  dueOn: Day | null
  /** When that was so. */
  asOf: string
  /** Counts what was said of it: a promise is about this balance. */
  observation: number
  promise: Pick<RecordOf<'CrmPaymentPromise'>, 'id' | 'amount' | 'promisedOn' | 'state' | 'note'> | null
  /** The balance has changed since. */
  promiseNeedsReview: boolean
  overduePromise: boolean
  canPromise: boolean
  /** So much more was invoiced, with this one and others together, than the customer agrees to now. `count`: with how many. */
  overInvoiced: { amount: Decimal; currency: string; isTaxed?: boolean; count: number } | null
  /** The latest payment for which the customer was asked online. Whoever does not look after payments hears only of money that has come. */
  payment: Pick<RecordOf<'PaymentOrder'>, 'id' | 'state' | 'amount' | 'booked_before'> | null
}

/** What is owed in one currency and unit. */
export interface CollectionTotal {
  currency: string
  amountUnit: string
  outstanding: Decimal
  /** So much of it was paid online, and is not booked yet. Missing if there is none. */
  paidOnline?: Decimal
  invoices: number
}

/** `today` as the person has it. */
export const listCollections = read<
  (input: { today: Day; text?: string; after?: string | null; limit?: number }) => Page<CollectionRow>
>({ isDirect: true })
export const sumCollections = read<(input: object) => CollectionTotal[]>({ isDirect: true })

/** Notes what a customer has promised. `before` is the id of what they had promised until then. */
export const savePromise =
  change<
    (input: {
      recordId: string
      resourceId: string
      observation: number
      before?: string
      amount: Decimal
      promisedOn: Day
      note: string
      state: PromiseState
      reviewed: true
    }) => { promise_id: string }
  >()

/** What somebody owes on one account in one currency and unit, of the invoices that the reader may see. */
export interface CreditPlan {
  accountId: string
  accountExternalId: string
  label: string | null
  currency: string
  amountUnit: string
  outstanding: Decimal
  /** As in `CollectionTotal`. */
  paidOnline?: Decimal
  overdue: Decimal
  /** Nothing where accounting does not say both the limit and the balance of the account. */
  availableCredit: Decimal | null
  missingDueDates: number
  oldestObservationAt: string
}
/** The accounts that owe most, and how many there are. */
export const planCredit = read<(input: { today: Day }) => { items: CreditPlan[]; count: number }>({ isDirect: true })

/** A promise that was not kept, on a record of the person who asks. */
export interface LatePromise {
  id: string
  recordId: string
  recordKind: CrmRecordKind
  recordTitle: string
  number: string | null
  amount: Decimal
  currency: string
  amountUnit: string
  promisedOn: Day
}
export const listLatePromises = read<(input: { today: Day }) => LatePromise[]>()

export const saveCommissionRule =
  change<(input: CommissionRule & { reviewed: true }) => RecordOf<'CrmCommissionRule'>>()
/** What a rule comes to now. `digest` stands for that. */
export const previewCommission = read<(input: { rule_id: string }) => CommissionReport & { digest: string }>({
  isDirect: true,
})
/** Keeps what somebody has looked at, if it still holds. */
export const saveProposal =
  change<(input: { rule_id: string; digest: string; reviewed: true }) => RecordOf<'CrmCommissionProposal'>>()
