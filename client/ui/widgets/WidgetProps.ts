import type { SimpleWidgetItem } from '#common/dashboards/simple/widgets.ts'

/**
 * What a widget of the simple home is told. A widget is a file such as `clips.widget.tsx` anywhere in the folder of a feature,
 * whose default export takes these. It is found by its name, and loads when the first one shows. Its title and the way into its
 * application stand around it already: it draws a few rows, and says when it waits, is empty or has failed.
 */
export interface WidgetProps {
  /** With all that its owner has set for it. */
  widget: SimpleWidgetItem
  /** How many rows of 36 pixels it has room for: 1, 3 or 6. */
  rows: number
}
