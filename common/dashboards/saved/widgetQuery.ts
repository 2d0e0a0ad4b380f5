import type { Day } from '#common/core/days.ts'
import type { Decimal } from '#common/core/decimals.ts'

export const WIDGET_TYPES = ['METRIC', 'TABLE', 'BAR_CHART', 'PIE_CHART'] as const
export type WidgetType = (typeof WIDGET_TYPES)[number]

/** What a widget can count, and by which fields. */
export const WIDGET_GROUP_FIELDS = {
  TASK: ['status', 'priority', 'list_id', 'space_id', 'assignee_emails'],
} as const
export type WidgetSource = keyof typeof WIDGET_GROUP_FIELDS
export const WIDGET_SOURCES = Object.keys(WIDGET_GROUP_FIELDS) as WidgetSource[]

/** The days by which it can be limited. */
export const WIDGET_DATE_FIELDS = {
  TASK: ['created_date', 'due_date', 'completed_at'],
} as const satisfies Record<WidgetSource, readonly string[]>

export interface WidgetQuery {
  entity: WidgetSource
  metric: { type: 'COUNT' }
  /** At most one. Without it there is only the total. */
  groupBy?: { field: string }[]
  /** Open or completed ones alone. */
  status?: 'open' | 'completed'
  dateField?: string
  from?: Day
  until?: Day
  /** The most groups, those with the most first. */
  limit?: number
}

export interface WidgetResult {
  /** A number, or an exact amount. */
  value: number | Decimal
  /** Says that these are amounts of money. */
  currency?: string
  /** What the groups are called, in the order of `series` and `groupKeys`. What a language names stands here by its key. */
  categories: string[]
  series: (number | Decimal)[]
  groupKeys: string[]
  /** The viewer may not see everything. */
  viewerScoped: boolean
  hasMoreGroups: boolean
}
