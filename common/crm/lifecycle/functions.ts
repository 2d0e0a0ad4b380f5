import { change, read } from '#common/core/functions.ts'
import type { RecordOf, Records } from '#common/core/records.ts'
import type { JournalEntry } from '#common/crm/lifecycle/records.ts'

/** Publishes the next version. `revision` is that of the one before, or 0. */
export const saveRetentionPolicy = change<(input: Records['CrmRetentionPolicy']) => RecordOf<'CrmRetentionPolicy'>>()

/** Places a hold, or releases the one that it names, as it was at this `revision`. */
export const saveLegalHold = change<
  (input: {
    hold_id?: string
    revision?: string
    /** Whom a new one is for, or everybody. */
    customer_id?: string | null
    approvalReference: string
  }) => RecordOf<'CrmLegalHold'>
>()

/** What the erasure of a customer would come to under one version of the policy. */
export interface ErasureReview {
  ready: boolean
  /** Stands for all that was looked at. */
  reviewHash: string
  profileCount: number
  /** Numbers and addresses, in use or retired. */
  pointCount: number
  held: boolean
  /** Every profile is. */
  archived: boolean
}

export const reviewErasure = read<(input: { customer_id: string; policyRevision: number }) => ErasureReview>({
  staleIfError: false,
  isDirect: true,
})

/** Takes out of the CRM who a customer was, for good. */
export const eraseCustomer =
  change<(input: { customer_id: string; policyRevision: number; reviewHash: string }) => { customer_id: string }>()

/** How far the journal was when somebody began to export it. */
export interface JournalCheckpoint {
  workspace_id: string
  sequence: number
  headHash: string
  signature: string
}

/** What one file holds. */
export interface JournalBundle {
  checkpoint: JournalCheckpoint
  entries: JournalEntry[]
}

/** A part of the journal. `after` and `headHash` go on behind another one of the same checkpoint. */
export const exportErasureJournal = read<
  (input: { after?: number; headHash?: string }) => JournalBundle & { nextAfter?: number }
>({ staleIfError: false, isDirect: true })

export interface RestoreReview {
  /** The last entry that this part brings. */
  throughSequence: number
  /** It is the last part of the journal that the server's operator has kept the head of. */
  complete: boolean
  reviewHash: string
}

export const reviewRestore = read<(input: { bundle: JournalBundle }) => RestoreReview>({
  staleIfError: false,
  isDirect: true,
})

/** Erases once more whom this part of the journal names, after a backup has brought them back. */
export const reapplyErasures =
  change<(input: { bundle: JournalBundle; reviewHash: string }) => { throughSequence: number }>()

/** What the server's operator keeps of the journal. */
export interface JournalState {
  /** The server has a file for the heads of journals. */
  isAnchored: boolean
  /** The database is older than that head: erasures are missing in it. */
  isBehind: boolean
}

export const readJournalState = read<(input: object) => JournalState>({ staleIfError: false })
