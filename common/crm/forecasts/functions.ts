import type { Day } from '#common/core/days.ts'
import type { Decimal } from '#common/core/decimals.ts'
import { change, read } from '#common/core/functions.ts'
import type { RecordOf, Records } from '#common/core/records.ts'
import type { Page } from '#common/core/search.ts'
import type { SalesTarget } from '#common/crm/forecasts/records.ts'
import type { FORECAST_CATEGORIES, ForecastCategory } from '#common/crm/records/recordLabels.ts'

/** Empty texts stand for no limit. */
export interface ForecastSnapshotRequest {
  label: string
  currency: string
  timezone: string
  asOfDate: Day
  closesFrom: Day
  closesTo: Day
  visibility: Records['CrmForecast']['visibility']
  owner_email: string
  /** Of a target: only its deals. */
  team_id?: string
  territory_id?: string
}

/** Deals that are left out, by reason. */
export interface ForecastExclusions {
  /** Nobody knows any more in which stage it stood. */
  unobservedHistory: number
  currencyMismatch: number
  unknownCloseDate: number
  outsideCloseRange: number
  historicallyArchived: number
}

/** The open deals of one owner in one stage and category. */
export interface ForecastGroup {
  owner_email: string
  stageId: string
  stageName: string
  category: ForecastCategory
  records: number
  amount: Decimal
  weighted: Decimal
}

export interface ForecastReport {
  records: number
  total: Decimal
  /** Each amount by how many deals of its stage were expected to be won then. */
  weighted: Decimal
  currency: string
  unit: 'RIAL' | 'MAJOR'
  groups: ForecastGroup[]
  excluded: ForecastExclusions
}

export const saveForecast = change<(input: ForecastSnapshotRequest) => RecordOf<'CrmForecast'>>()
export const readForecast = read<(input: { forecast_id: string }) => ForecastReport>({ isDirect: true })

export const saveSalesTarget =
  change<(input: { target_id?: string; revision?: string } & SalesTarget) => RecordOf<'CrmSalesTarget'>>()

export interface SalesTargetAttainment {
  actual: Decimal
  currency: string
  target: Decimal
  /** Nothing for a target of zero. */
  attainmentPercent: Decimal | null
  remaining: Decimal
  /** What was left out, by reason. */
  excluded: Record<string, number>
  /** So many wins or invoices count that the reader does not see. Only who manages targets hears of them. */
  hidden: number
}
export const readSalesTarget = read<(input: { target_id: string }) => SalesTargetAttainment>({ isDirect: true })

/** In what invoices are counted, and what stands in them: of one accounting system, or of all that the caller reads. */
export interface InvoiceChoices {
  units: { currency: string; amountUnit: string }[]
  products: { productCode: string; unit: string; label: string }[]
}
export const readInvoiceChoices = read<(input: { connection_id?: string }) => InvoiceChoices>()

/** Says how sure people are of an open deal. */
export const classifyDeal =
  change<
    (input: {
      record_id: string
      revision?: string
      category: (typeof FORECAST_CATEGORIES)[number]
    }) => RecordOf<'CrmRecord'>
  >()

/** What somebody looks at: a target as it stands now, or what was submitted for it. */
export interface AskedForecast {
  target_id: string
  submission_id?: string
}

export interface ForecastPlan {
  totals: Record<ForecastCategory, Decimal>
  counts: Record<ForecastCategory, number>
  /** The same of deals, which all figures leave out. */
  hidden: number
  /** What is won, and what people have committed themselves to. */
  submittedEstimate: Decimal
  /** How many times open deals cover what is missing. Nothing if nothing is. */
  pipelineCoverage: Decimal | null
  /** How far the estimate was off, once the period is over. */
  accuracy: { signedError: Decimal; percentageError: Decimal | null } | null
  /** Since the submission that it is compared with. */
  movement?: { rows: ForecastMovement[]; count: number; change: Decimal }
}

export type MovementReason =
  | 'NEW'
  | 'CLOSED_WON'
  | 'LOST'
  | 'ARCHIVED'
  | 'CATEGORY_CHANGED'
  | 'AMOUNT_CHANGED'
  | 'CLOSE_DATE_CHANGED'
  | 'OWNER_CHANGED'
  | 'OTHERWISE_CHANGED'

export interface ForecastMovement {
  recordId: string
  title: string
  reasons: MovementReason[]
  before: { amount: Decimal; category: ForecastCategory } | null
  after: { amount: Decimal; category: ForecastCategory } | null
}

export const readForecastPlan = read<(input: AskedForecast & { compareId?: string }) => ForecastPlan>({
  isDirect: true,
})

/** A deal as it counts in a forecast. */
export interface ForecastDeal {
  id: string
  title: string
  customer_id: string
  owner_email: string
  category: ForecastCategory
  amount: Decimal
  /** When it should close, or was won. */
  closesOn: Day | null
  /** On which a change of its category is based. */
  revision: string
}
/** The most certain deals first, and of these the largest. */
export const listForecastDeals = read<
  (input: AskedForecast & { text?: string; after?: string | null; limit?: number }) => Page<ForecastDeal>
>({ isDirect: true })

export const submitForecast = change<
  (input: {
    label: string
    target_id: string
    targetVersion: string
    /** The forecast that was saved for it. */
    snapshotId: string
    commentary: string
    reviewed: true
  }) => RecordOf<'CrmForecastSubmission'>
>()

/** `version`: that of the newest adjustment which the person has seen, or 0. */
export const adjustForecast =
  change<
    (input: {
      submission_id: string
      version: number
      estimate: Decimal
      reason: string
      reviewed: true
    }) => RecordOf<'CrmForecastAdjustment'>
  >()
