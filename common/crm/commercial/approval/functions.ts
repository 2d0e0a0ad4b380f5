import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { ApprovalReason } from '#common/crm/commercial/approval/findApprovalReasons.ts'
import type { QuoteApprovalState, QuoteReadinessReason } from '#common/crm/commercial/approval/readiness.ts'
import type { ApprovalDecision, ApprovalRules } from '#common/crm/commercial/approval/records.ts'
import type { SeriesChoice } from '#common/office/registration.ts'

/** Where a quotation stands, and what the caller may do with it now. */
export interface Readiness {
  recordRevision: string
  /** 0 before the first. */
  currentVersion: number
  approval: {
    state: QuoteApprovalState
    /** What speaks for it, where it is required. */
    reasons: ApprovalReason[]
  }
  /** Why it cannot be issued. Missing if it can. */
  reasonCode?: QuoteReadinessReason
  /** The items that have another price now, or none any more. */
  changedItems: string[]
  canEdit: boolean
  canRequestApproval: boolean
  canIssue: boolean
  numbering: QuoteNumbering
}

/** The official number of a quotation, or how it comes to one. */
export interface QuoteNumbering {
  number?: string
  canReserve: boolean
  canVoid: boolean
  /** There is no series for quotations yet, and the caller may add one. */
  canAddSeries: boolean
  /** Nobody issues it without a number. */
  required: boolean
  /** Those that the caller may use. */
  series: SeriesChoice[]
  /** Where that is none: who may, by e-mail. */
  holders: string[]
}

/** Others decide, and prices change: nobody goes by an older answer. */
const fresh = { staleIfError: false, ttlMs: 0 }

export const readiness = read<(input: { record_id: string }) => Readiness>(fresh)

/** What other rules would change. */
export interface PolicyReview {
  /** So many quotations have not been issued yet: the newest of them were looked at. */
  drafts: number
  /** As many of these need an approval by the rules of now, and by the others. */
  neededNow: number
  neededThen: number
  /** So many colleagues were asked, and need not decide any more. */
  ending: number
  /** Stands for what was seen. */
  review: string
}

export const reviewPolicy = read<(input: ApprovalRules) => PolicyReview>(fresh)

/** From now on, quotations go by these rules. `revision` is that of the policy which somebody has edited. */
export const publishPolicy =
  change<
    (input: ApprovalRules & { id?: string; revision?: string; review?: string }) => RecordOf<'CrmApprovalPolicy'>
  >()

/** Asks those who decide by the rules of now about the version that somebody has seen. */
export const requestApproval = change<(input: { record_id: string; version: number }) => RecordOf<'CrmQuoteApproval'>>()

export const decideApproval =
  change<
    (input: {
      request_id: string
      decision: ApprovalDecision['decision']
      evidence: string
    }) => RecordOf<'CrmQuoteApproval'>
  >()

/** For whoever edits the quotation. */
export const cancelApproval = change<(input: { request_id: string }) => RecordOf<'CrmQuoteApproval'>>()

export interface AboutVersion {
  record_id: string
  /** The one that somebody has seen. */
  version: number
}

/** Gives it a number before it is issued. Where there is only one series, it need not be named. */
export const reserveNumber = change<(input: AboutVersion & { series_id?: string }) => RecordOf<'CrmRecord'>>()

/** It holds no longer, and its number is never given again. */
export const voidNumber = change<(input: AboutVersion & { reason: string }) => RecordOf<'CrmRecord'>>()

/** From now on it holds for the customer. Prices, approval, validity and number are checked as they are now. */
export const issueQuotation = change<(input: AboutVersion & { series_id?: string }) => RecordOf<'CrmRecord'>>()

/** What the customer has said, and where that stands. */
export const noteQuoteAnswer =
  change<(input: AboutVersion & { status: 'ACCEPTED' | 'DECLINED'; evidence: string }) => RecordOf<'CrmRecord'>>()
