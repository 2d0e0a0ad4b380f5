import '#client/dashboards/saved/saved.css'
import { useNavigate } from 'react-router'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/dashboards/saved/copy.ts'
import { useWidgetGroups } from '#client/dashboards/saved/useWidgetGroups.ts'
import { WidgetTable } from '#client/dashboards/saved/WidgetTable.tsx'
import { planningReportAddress } from '#client/planning/shared/planningReportAddress.ts'
import { LateContent } from '#client/ui/loaders/LateContent.tsx'
import { formatNumber } from '#common/core/text/numbers.ts'
import { queryOfWidget } from '#common/dashboards/saved/queryOfWidget.ts'
import type { WidgetQuery, WidgetResult, WidgetType } from '#common/dashboards/saved/widgetQuery.ts'

const WidgetCharts = lazyPage(() => import('#client/dashboards/saved/WidgetCharts.tsx'), 'WidgetCharts')

interface WidgetResultViewProps {
  type: WidgetType
  title: string
  query: WidgetQuery
  result: WidgetResult
}

/** What a widget has counted. Every number leads to the tasks behind it. */
export function WidgetResultView({ type, title, query, result }: WidgetResultViewProps) {
  const t = useText()
  const navigate = useNavigate()
  const { language } = useLanguage()
  const groups = useWidgetGroups(query, result)
  const open = (key?: string) => {
    const label = groups.find(({ id }) => id === key)?.name ?? title
    void navigate(
      planningReportAddress(
        { workspace_id: getActiveWorkspaceId() },
        { view: 'health', ...queryOfWidget(query, key), chart_label: label },
      ),
    )
  }
  const total = (
    <button
      type="button"
      className="saved-widget-total"
      onClick={() => open()}
      aria-label={`${title}: ${result.value}`}
    >
      {formatNumber(Number(result.value), language)}
    </button>
  )

  return (
    <>
      {type === 'METRIC' && total}
      {type !== 'METRIC' && !groups.length && <p className="text-muted">{t('No groups')}</p>}
      {type === 'TABLE' && groups.length > 0 && <WidgetTable groups={groups} onSelect={open} />}
      {(type === 'BAR_CHART' || type === 'PIE_CHART') && groups.length > 0 && (
        <LateContent name={title}>
          <WidgetCharts type={type} title={title} groups={groups} onSelect={open} />
        </LateContent>
      )}
      {result.viewerScoped && <p className="text-sm mt-sm text-muted">{t('Based on your permitted records')}</p>}
      {result.hasMoreGroups && (
        <p className="text-sm mt-sm text-muted">
          {t('Showing the leading groups. The total includes all permitted records.')}
        </p>
      )}
    </>
  )
}
