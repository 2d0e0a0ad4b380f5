import { useText } from '#client/dashboards/pins/copy.ts'
import { PinTitle } from '#client/dashboards/pins/PinTitle.tsx'
import { openReportChoice } from '#client/planning/shared/openReportChoice.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import type { WidgetSettingsProps } from '#client/ui/widgets/WidgetSettingsProps.ts'

/** Names a pinned report, or has it ask something else. */
export default function ReportSettings({ widget, onChange }: WidgetSettingsProps) {
  const t = useText()
  const change = () =>
    openReportChoice({
      report: widget.report,
      title: widget.title,
      saveLabel: t('Apply'),
      onChoose: (report, title) => onChange({ report, title }),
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
