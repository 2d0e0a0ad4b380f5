import type { SimpleWidgetItem } from '#common/dashboards/simple/widgets.ts'

/**
 * What the settings of a widget are told, beside its size and place, which every widget has. They are a file such as
 * `clock.widgetSettings.tsx` in the folder of a feature, found by its name.
 */
export interface WidgetSettingsProps {
  widget: SimpleWidgetItem
  onChange: (change: Partial<SimpleWidgetItem>) => void
}
