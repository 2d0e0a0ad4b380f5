/** Points are held for a reward until it is delivered, or given up. */
export const REWARD_STATES = ['RESERVED', 'FULFILLED', 'CANCELLED'] as const
export type RewardState = (typeof REWARD_STATES)[number]

/** What a workspace can lay down, and what stands there before it has. */
export const POLICY_NUMBERS = {
  pointsPerWonDeal: { first: 10, least: 0, most: 10_000 },
  referralPoints: { first: 20, least: 0, most: 10_000 },
  cap: { first: 1000, least: 1, most: 1_000_000 },
} as const

declare module '#common/core/records.ts' {
  interface Records {
    /** How a workspace thanks its customers. There is one. The points themselves are counted when somebody asks. */
    CrmLoyaltyPolicy: {
      label: string
      enabled: boolean
      /** For each deal that is won now, and for each lead that somebody has referred if that has become such a deal. */
      pointsPerWonDeal: number
      referralPoints: number
      /** Nobody has more than that. */
      cap: number
    }
    /** What a customer gets for points. */
    CrmReward: {
      customer_id: string
      reward: string
      points: number
      state: RewardState
      /** Who has said that it was delivered or given up, when, and how they know. */
      settled_by?: string
      settled_at?: string
      evidence?: string
    }
    /** A customer has told a colleague of somebody who may need something too. `PortalReferral` is the same out of their own page. */
    CrmReferral: {
      lead_id: string
      customer_id: string
      evidence: string
    }
  }
}

declare module '#common/crm/records/timeline.ts' {
  interface CrmActivities {
    REWARD: { state: RewardState; reward: string; points: number; evidence?: string }
  }
}
