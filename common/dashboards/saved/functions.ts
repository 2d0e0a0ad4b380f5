import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { WidgetQuery, WidgetResult, WidgetType } from '#common/dashboards/saved/widgetQuery.ts'

/** What a widget counts, as far as whoever looks may see it. */
export const runWidget = read<(input: { widget_id: string; timeZone: string }) => WidgetResult>({ isDirect: true })

/** The same for one that is still being made. */
export const runAnalytics = read<(input: { query_json: WidgetQuery; timeZone: string }) => WidgetResult>({
  isDirect: true,
})

export interface NewWidget {
  dashboard_id: string
  type: WidgetType
  title: string
  query_json: WidgetQuery
}

export const createWidget = change<(input: NewWidget) => { widget: RecordOf<'DashboardWidget'> }>()

/** A dashboard of the CRM, for all who use that. */
export const createDashboard =
  change<(input: { name: string; source_type: 'CRM' }) => { dashboard: RecordOf<'Dashboard'> }>()
/** Whoever has made one of the CRM can take it away again, and so can admins. */
export const deleteDashboard = change<(input: { dashboard_id: string }) => { dashboard_id: string }>()
