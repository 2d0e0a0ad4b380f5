import { useNavigate } from 'react-router'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import type { WidgetGroup } from '#client/dashboards/saved/useWidgetGroups.ts'
import { planningReportAddress } from '#client/planning/shared/planningReportAddress.ts'
import { queryOfWidget } from '#common/dashboards/saved/queryOfWidget.ts'
import type { WidgetQuery } from '#common/dashboards/saved/widgetQuery.ts'

/** Opens the tasks behind a widget's number, or behind that of one of its groups. */
export function useWidgetLink(query: WidgetQuery, title: string, groups: readonly WidgetGroup[]) {
  const navigate = useNavigate()
  return (key?: string) => {
    const chart_label = groups.find(({ id }) => id === key)?.name ?? title
    void navigate(
      planningReportAddress(
        { workspace_id: getActiveWorkspaceId() },
        { view: 'health', ...queryOfWidget(query, key), chart_label },
      ),
    )
  }
}
