import { useLanguage } from '#client/core/text/useLanguage.ts'
import { chartKinds } from '#client/dashboards/charts/chartKinds.ts'
import { useChartNames } from '#client/dashboards/charts/chartNames.ts'
import type { ChosenChart } from '#client/dashboards/charts/chartSelection.ts'
import { useText } from '#client/dashboards/work/copy.ts'
import { planningLabelFor } from '#common/planning/planningLabels.ts'

/** What a chart is called until somebody names it. */
export function useChartTitle() {
  const t = useText()
  const { titleOf } = useChartNames()
  const say = planningLabelFor(useLanguage().language)
  return (chart: ChosenChart) => {
    if (typeof chart !== 'string') return titleOf(chart)
    const kind = chartKinds.find(({ id }) => id === chart)
    return kind ? t(kind.title) : say(chart.replace('planning-', ''))
  }
}
