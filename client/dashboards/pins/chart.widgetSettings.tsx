import type { ChosenChart } from '#client/dashboards/charts/chartSelection.ts'
import { useText } from '#client/dashboards/pins/copy.ts'
import { openChartChoice } from '#client/dashboards/pins/openChartChoice.ts'
import { PinTitle } from '#client/dashboards/pins/PinTitle.tsx'
import { useChartTitle } from '#client/dashboards/pins/useChartTitle.ts'
import type { WidgetSettingsProps } from '#client/dashboards/shared/widgets/WidgetSettingsProps.ts'
import { Button } from '#client/ui/kit/Button.tsx'

/** Names a pinned chart, or has it show something else. */
export default function ChartSettings({ widget, onChange }: WidgetSettingsProps) {
  const t = useText()
  const titleOf = useChartTitle()
  const chart = widget.chart as ChosenChart
  const change = () =>
    openChartChoice({
      project: widget.project,
      initial: chart,
      saveLabel: t('Apply'),
      onChoose: next => onChange({ chart: next, title: titleOf(next) }),
    })
  return (
    <>
      <PinTitle widget={widget} onChange={onChange} />
      <Button variant="outline" className="self-start" onClick={change}>
        {t('Choose what it shows')}
      </Button>
    </>
  )
}
