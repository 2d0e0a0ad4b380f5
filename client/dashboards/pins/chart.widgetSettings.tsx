import type { ChosenChart } from '#client/dashboards/charts/chartSelection.ts'
import { useChartSources } from '#client/dashboards/pins/chartSources.ts'
import { useText } from '#client/dashboards/pins/copy.ts'
import { openChartChoice } from '#client/dashboards/pins/openChartChoice.ts'
import { openSourceChart } from '#client/dashboards/pins/openSourceChart.ts'
import { PinTitle } from '#client/dashboards/pins/PinTitle.tsx'
import { useChartTitle } from '#client/dashboards/pins/useChartTitle.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import type { WidgetSettingsProps } from '#client/ui/widgets/WidgetSettingsProps.ts'

/** Names a pinned chart, or has it show something else. */
export default function ChartSettings({ widget, onChange }: WidgetSettingsProps) {
  const t = useText()
  const titleOf = useChartTitle()
  const { titleOf: nameOf } = useChartSources()
  const { chart, project } = widget
  function change() {
    const saveLabel = t('Apply')
    if (typeof chart === 'object' && chart.source && chart.source !== 'tasks')
      openSourceChart({ initial: chart, saveLabel, onChoose: next => onChange({ chart: next, title: nameOf(next) }) })
    else
      openChartChoice({
        project,
        initial: chart as ChosenChart,
        saveLabel,
        onChoose: next => onChange({ chart: next, title: titleOf(next) }),
      })
  }
  return (
    <>
      <PinTitle widget={widget} onChange={onChange} />
      <Button variant="outline" className="self-start" onClick={change}>
        {t('Choose what it shows')}
      </Button>
    </>
  )
}
