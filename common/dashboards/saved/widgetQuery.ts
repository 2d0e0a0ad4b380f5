import type { Day } from '#common/core/days.ts'
import type { Decimal } from '#common/core/decimals.ts'
import { type CrmField, fieldsOf } from '#common/crm/records/fields.ts'
import { CRM_RECORD_KINDS, type CrmRecordKind } from '#common/crm/records/records.ts'

export const WIDGET_TYPES = ['METRIC', 'TABLE', 'BAR_CHART', 'PIE_CHART'] as const
export type WidgetType = (typeof WIDGET_TYPES)[number]

export type WidgetSource = 'TASK' | CrmRecordKind
export const WIDGET_SOURCES: readonly WidgetSource[] = ['TASK', ...CRM_RECORD_KINDS]

const ofRecords = (choose: (field: CrmField) => readonly string[]) => {
  const find = (kind: CrmRecordKind) => fieldsOf(kind).flatMap(choose)
  return { LEAD: find('LEAD'), DEAL: find('DEAL'), TICKET: find('TICKET'), QUOTE: find('QUOTE') }
}
const isDated = ({ type }: CrmField) => type === 'day' || type === 'instant'

/** What a widget can count, and by which fields. */
export const WIDGET_GROUP_FIELDS: Record<WidgetSource, readonly string[]> = {
  TASK: ['status', 'priority', 'list_id', 'space_id', 'assignee_emails'],
  ...ofRecords(field => (field.uses.includes('figures') && !isDated(field) ? [field.name] : [])),
}

/** The days by which it can be limited. */
export const WIDGET_DATE_FIELDS: Record<WidgetSource, readonly string[]> = {
  TASK: ['created_date', 'due_date', 'completed_at'],
  ...ofRecords(field => (field.uses.includes('figures') && isDated(field) ? [field.name] : [])),
}

/** To which it can be limited. */
export const WIDGET_STATUS_OPTIONS: Record<WidgetSource, readonly string[]> = {
  TASK: ['open', 'completed'],
  ...ofRecords(({ name, options = [], others = [] }) => (name === 'status' ? [...options, ...others] : [])),
}

/** What it can do with the records. All but the first are about their amounts in one currency. */
export const WIDGET_METRICS = ['COUNT', 'SUM', 'AVG', 'MIN', 'MAX', 'WEIGHTED_SUM'] as const
export type WidgetMetric = (typeof WIDGET_METRICS)[number]

const metricsOf: { [Source in WidgetSource]?: readonly WidgetMetric[] } = {
  DEAL: WIDGET_METRICS,
  QUOTE: WIDGET_METRICS.filter(metric => metric !== 'WEIGHTED_SUM'), // they go through no stages
}

/** Amounts are shown exactly, and never as bars or a ring. */
export const allowedAggregations = (source: WidgetSource, type: WidgetType): readonly WidgetMetric[] =>
  (type === 'METRIC' || type === 'TABLE' ? metricsOf[source] : undefined) ?? ['COUNT']

export interface WidgetQuery {
  entity: WidgetSource
  metric: { type: WidgetMetric }
  /** Of the amounts, such as EUR. */
  currency?: string
  /** At most one. Without it there is only the total. */
  groupBy?: { field: string }[]
  /** One of the `WIDGET_STATUS_OPTIONS` of its source. */
  status?: string
  dateField?: string
  from?: Day
  until?: Day
  /** The most groups, those with the most first. */
  limit?: number
}

/** Whether there is such a figure: what fits one source says nothing of another. */
export function isWidgetQuery({ entity, metric, currency, groupBy = [], status, dateField }: WidgetQuery) {
  const has = (options: Record<WidgetSource, readonly string[]>, value: string | undefined) =>
    value === undefined || options[entity].includes(value)
  const isAmount = metric.type !== 'COUNT'
  return (
    groupBy.every(({ field }) => has(WIDGET_GROUP_FIELDS, field)) &&
    has(WIDGET_STATUS_OPTIONS, status) &&
    has(WIDGET_DATE_FIELDS, dateField) &&
    allowedAggregations(entity, 'TABLE').includes(metric.type) &&
    isAmount === !!currency
  )
}

export interface WidgetResult {
  /** A number, or an exact amount. */
  value: number | Decimal
  /** Says that these are amounts of money. */
  currency?: string
  /** Of which amounts, where these are not simply those that people have entered. */
  amountBasis?: 'CURRENT_QUOTE_VERSION_TOTAL' | 'WEIGHTED_DEAL_AMOUNT'
  /** What the groups are called, in the order of `series` and `groupKeys`. What a language names stands here by its key. */
  categories: string[]
  series: (number | Decimal)[]
  groupKeys: string[]
  /** The viewer may not see everything. */
  viewerScoped: boolean
  hasMoreGroups: boolean
}
