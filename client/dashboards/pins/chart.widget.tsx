import { ChartOfPin } from '#client/dashboards/pins/ChartOfPin.tsx'
import { drawSmall } from '#client/dashboards/pins/drawSmall.tsx'
import type { WidgetProps } from '#client/ui/widgets/WidgetProps.ts'

/** A chart that somebody has pinned. */
export default function ChartWidget({ widget, rows }: WidgetProps) {
  return <ChartOfPin {...widget} draw={drawSmall(rows)} rows={rows} />
}
