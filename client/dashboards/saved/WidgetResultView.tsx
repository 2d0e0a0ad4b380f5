import '#client/dashboards/saved/saved.css'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/dashboards/saved/copy.ts'
import { figureText } from '#client/dashboards/saved/figureText.ts'
import { useWidgetGroups } from '#client/dashboards/saved/useWidgetGroups.ts'
import { useWidgetLink } from '#client/dashboards/saved/useWidgetLink.ts'
import { WidgetTable } from '#client/dashboards/saved/WidgetTable.tsx'
import { WidgetTotal } from '#client/dashboards/saved/WidgetTotal.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'
import { LateContent } from '#client/ui/loaders/LateContent.tsx'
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
  const { language } = useLanguage()
  const groups = useWidgetGroups(query, result)
  const open = useWidgetLink(query, title, groups)

  return (
    <>
      {type === 'METRIC' && (
        <WidgetTotal title={title} text={figureText(result.value, language, result.currency)} onOpen={() => open()} />
      )}
      {type !== 'METRIC' && !groups.length && <p className="text-muted">{t('No groups')}</p>}
      {type === 'TABLE' && groups.length > 0 && (
        <WidgetTable groups={groups} currency={result.currency} onSelect={open} />
      )}
      {(type === 'BAR_CHART' || type === 'PIE_CHART') && groups.length > 0 && (
        <LateContent
          name={title}
          waiting={<Skeleton className="h-[180px] rounded-lg" aria-label={t('Loading widget')} />}
        >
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
