import type { WidgetQuery, WidgetType } from '#common/dashboards/saved/widgetQuery.ts'

declare module '#common/core/records.ts' {
  interface Records {
    /** Figures that are the same for a whole workspace, as far as each viewer may see what they count. */
    Dashboard: {
      name: string
      /** "CRM" for those of sales and support: they stand there, for people who use it. */
      source_type?: string
      scope_type?: string
    }
    DashboardWidget: {
      dashboard_id: string
      type: WidgetType
      title: string
      query_json: WidgetQuery
    }
  }
}
