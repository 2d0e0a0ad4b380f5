/** Two versions of a text, of which each customer gets one: always the same one. */
export interface CampaignExperiment {
  variantA: string
  variantB: string
  /** So many of a hundred get the first. */
  percentA: number
}
export const PERCENT_RANGE = { min: 10, max: 90 } as const

/** What stands below the text of a campaign. */
export interface CampaignBrand {
  name: string
  website: string
  signature: string
}
