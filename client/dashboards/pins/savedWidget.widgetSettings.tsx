import { PinTitle } from '#client/dashboards/pins/PinTitle.tsx'
import type { WidgetSettingsProps } from '#client/ui/widgets/WidgetSettingsProps.ts'

/** What a shared figure shows is not one person's to change. */
export default function SharedFigureSettings(props: WidgetSettingsProps) {
  return <PinTitle {...props} />
}
