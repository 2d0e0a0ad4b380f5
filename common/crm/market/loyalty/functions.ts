import { change, read } from '#common/core/functions.ts'
import type { RecordOf, Records } from '#common/core/records.ts'
import type { RewardState } from '#common/crm/market/loyalty/records.ts'

/** The points of one customer, and how they come about. */
export interface CustomerLoyalty {
  /** There is a program. */
  available: boolean
  points: number
  availablePoints: number
  /** Of rewards that are reserved or delivered. */
  redeemedPoints: number
  /** So many more were given than there are now, because a sale was taken back. */
  overdrawnPoints: number
  wonDeals: number
  wonReferrals: number
  /** The caller may spend points, and say what has become of rewards. */
  canRedeem: boolean
  /** Whoever spends points goes by these rules. */
  policyVersion?: string
}

export const readLoyalty = read<(input: { customer_id: string }) => CustomerLoyalty>({ staleIfError: false })

/** `revision`: that of the rules as they were, if there were any. */
export const saveLoyaltyPolicy =
  change<(input: Records['CrmLoyaltyPolicy'] & { revision?: string }) => RecordOf<'CrmLoyaltyPolicy'>>()

export const redeemPoints =
  change<
    (input: { customer_id: string; points: number; reward: string; policyVersion: string }) => RecordOf<'CrmReward'>
  >()

export const settleReward =
  change<
    (input: {
      reward_id: string
      revision: string
      state: Exclude<RewardState, 'RESERVED'>
      evidence: string
    }) => RecordOf<'CrmReward'>
  >()

/** `revision`: that of what a colleague had noted of the same lead. */
export const noteReferral = change<(input: Records['CrmReferral'] & { revision?: string }) => RecordOf<'CrmReferral'>>()
