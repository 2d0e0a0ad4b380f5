import type { Day } from '#common/core/days.ts'
import type { Words } from '#common/core/text/words.ts'
import type { CampaignOutcome } from '#common/crm/messaging/campaigns/records.ts'
import {
  isLost,
  LEAD_STATUSES,
  QUOTATION_STATUSES,
  type RecordStatus,
  TICKET_STATUSES,
} from '#common/crm/records/recordLabels.ts'
import type { CrmRecordKind } from '#common/crm/records/records.ts'

/** What people can ask of the past. */
export const HISTORICAL_FAMILIES = ['FUNNEL', 'STAGE_AGING', 'SERVICE_SLA', 'CAMPAIGN', 'RETENTION'] as const
export type HistoricalFamily = (typeof HISTORICAL_FAMILIES)[number]

export const historicalFamilyNames: Readonly<Record<HistoricalFamily, Words>> = {
  FUNNEL: ['Historical funnel', 'از سرنخ تا فروش', 'Fırsatlar nereye kadar geldi'],
  STAGE_AGING: ['Time in stages', 'زمان در مرحله‌ها', 'Aşamalarda geçen süre'],
  SERVICE_SLA: ['Service commitments', 'پاسخ به‌موقع به مشتریان', 'Yanıt ve çözüm süreleri'],
  CAMPAIGN: ['Campaign outcomes', 'نتیجه‌های کمپین', 'Kampanya sonuçları'],
  RETENTION: ['Customer cohorts', 'مشتریان ماه به ماه', 'Geldikleri aya göre müşteriler'],
}

const routeOf = (statuses: readonly RecordStatus[]) => ({
  way: statuses.filter(status => !isLost(status)),
  lost: statuses.filter(isLost),
})

/** The way that records go, and how it ends for those that are lost. That of a deal is its pipeline. */
export const ROUTES: Readonly<
  Record<Exclude<CrmRecordKind, 'DEAL'>, { way: readonly RecordStatus[]; lost: readonly RecordStatus[] }>
> = {
  LEAD: routeOf([...LEAD_STATUSES, 'CONVERTED']),
  TICKET: routeOf(TICKET_STATUSES),
  QUOTE: routeOf([...QUOTATION_STATUSES, 'VOIDED']),
}

export interface HistoricalQuery {
  family: HistoricalFamily
  recordKind: CrmRecordKind
  /** Of deals. */
  pipeline_id?: string
  /** The records that were made within these days. */
  from?: Day
  until?: Day
  timeZone: string
  /** For `RETENTION`: the days on which months begin, as the reader counts them, and that on which the last one ends. */
  months?: Day[]
}

/** What there are numbers of. Those of `RETENTION` are called by how many months later it was. */
export type HistoricalPart =
  | 'count'
  | 'lost'
  | 'median'
  | 'longest'
  | `${'response' | 'resolution'}_${'kept' | 'missed' | 'running'}`
  | CampaignOutcome
  | `${number}`

export interface HistoricalRow {
  /** A stage, a status, a queue, a campaign or the first day of a month. Empty: none. */
  key: string
  /** What the workspace calls it. */
  name?: string
  /** How many, or for how many seconds. */
  values: { [Part in HistoricalPart]?: number }
}

/** Which number somebody wants to look into. */
export interface HistoricalGroup {
  key: string
  part: HistoricalPart
}

/** A record or a customer behind a number. */
export interface CountedRecord {
  id: string
  title: string
  kind: CrmRecordKind | 'CUSTOMER'
}
