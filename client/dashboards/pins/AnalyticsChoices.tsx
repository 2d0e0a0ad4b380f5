import { useState } from 'react'
import { useChartSources } from '#client/dashboards/pins/chartSources.ts'
import { useText } from '#client/dashboards/pins/copy.ts'
import { openChartChoice } from '#client/dashboards/pins/openChartChoice.ts'
import { openSourceChart } from '#client/dashboards/pins/openSourceChart.ts'
import { useChartTitle } from '#client/dashboards/pins/useChartTitle.ts'
import { openReportChoice } from '#client/planning/shared/openReportChoice.ts'
import { RiridaBarChart } from '#client/ui/icons/RiridaBarChart.ts'
import { RiridaList } from '#client/ui/icons/RiridaList.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import type { PinSource, SimpleWidgetItem } from '#common/dashboards/simple/widgets.ts'
import { dashboardPinEntry, isSameDashboardPin } from '#common/dashboards/simpleHome.ts'

interface AnalyticsChoicesProps {
  /** What stands on the page already. */
  page: readonly SimpleWidgetItem[]
  onAdd: (widget: SimpleWidgetItem) => void
}

/** Makes a new chart or report for a page. */
export default function AnalyticsChoices({ page, onAdd }: AnalyticsChoicesProps) {
  const t = useText()
  const titleOf = useChartTitle()
  const { sources, say, titleOf: nameOf } = useChartSources()
  const [isThere, setIsThere] = useState(false)
  function add(source: PinSource) {
    const isKnown = page.some(widget => isSameDashboardPin(widget, source))
    setIsThere(isKnown)
    if (!isKnown) onAdd(dashboardPinEntry(source))
  }
  return (
    <div className="flex flex-wrap items-center gap-sm">
      <Button
        variant="outline"
        onClick={() =>
          openChartChoice({ saveLabel: t('Add'), onChoose: chart => add({ chart, title: titleOf(chart) }) })
        }
      >
        <RiridaBarChart size={16} />
        {t('New chart')}
      </Button>
      {sources.map(({ source, name }) => (
        <Button
          key={source}
          variant="outline"
          onClick={() =>
            openSourceChart({
              initial: { source },
              saveLabel: t('Add'),
              onChoose: chart => add({ chart, title: nameOf(chart) }),
            })
          }
        >
          <RiridaBarChart size={16} />
          {t('New chart · {0}', say(name))}
        </Button>
      ))}
      <Button
        variant="outline"
        onClick={() => openReportChoice({ saveLabel: t('Add'), onChoose: (report, title) => add({ report, title }) })}
      >
        <RiridaList size={16} />
        {t('New report')}
      </Button>
      {isThere && <output>{t('It is on this page already.')}</output>}
    </div>
  )
}
