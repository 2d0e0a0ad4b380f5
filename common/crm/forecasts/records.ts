import type { Day } from '#common/core/days.ts'
import type { Decimal } from '#common/core/decimals.ts'

export const FORECAST_VISIBILITIES = ['PRIVATE', 'WORKSPACE'] as const

/** Of which deals a forecast tells, and when: those that close within these days, in one currency, of one person, team or territory. */
export interface ForecastScope {
  currency: string
  timezone: string
  closesFrom?: Day | null
  closesTo?: Day | null
  owner_email?: string | null
  team_id?: string | null
  territory_id?: string | null
}

export const TARGET_SCOPES = ['REP', 'TEAM', 'TERRITORY'] as const
export type SalesTargetScope = (typeof TARGET_SCOPES)[number]

export const TARGET_MEASURES = [
  'WON_VALUE',
  'WON_COUNT',
  'INVOICED_VALUE',
  'CASH_VALUE',
  'PRODUCT_QUANTITY',
  'GROSS_MARGIN',
] as const
export type SalesTargetMeasure = (typeof TARGET_MEASURES)[number]

/** Whether a measure counts deals that were won. All others count what accounting knows of invoices. */
export const countsWins = (measure: SalesTargetMeasure) => measure === 'WON_VALUE' || measure === 'WON_COUNT'
export const hasCurrency = (measure: SalesTargetMeasure) => measure !== 'WON_COUNT' && measure !== 'PRODUCT_QUANTITY'

/** What somebody should reach between two days, both included. */
export interface SalesTarget {
  label: string
  scope: SalesTargetScope
  /** The address of a colleague, or the id of a team or territory. */
  scopeId: string
  measure: SalesTargetMeasure
  target: Decimal
  currency: string
  /** In which unit accounting counts amounts or quantities, and where it is connected. */
  amountUnit?: string
  connectionId?: string
  productCode?: string
  startsOn: Day
  endsOn: Day
  timezone: string
}

declare module '#common/core/records.ts' {
  interface Records {
    /**
     * Says which deals were looked at, and when. What it tells is worked out from their history, for each reader from the deals that
     * they may see.
     */
    CrmForecast: ForecastScope & {
      label: string
      /** The instant at which the deals were observed. */
      asOf: string
      visibility: (typeof FORECAST_VISIBILITIES)[number]
    }
    CrmSalesTarget: SalesTarget
    /** A forecast that somebody has answered for, with the target as it was then. */
    CrmForecastSubmission: {
      label: string
      commentary?: string
      target_id: string
      /** The revision of the target. */
      targetVersion: string
      target: SalesTarget
      asOf: string
    }
    /** What a manager expects instead, and why. */
    CrmForecastAdjustment: { submission_id: string; version: number; estimate: Decimal; reason: string }
  }
}
