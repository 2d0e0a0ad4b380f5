/*
 * Gathers the pins of one workspace from records of several shapes, and keeps the first of those
 * that `isSameDashboardPin` holds to be the same.
 */
import type { SimplePage, SimpleWidgetItem } from '#common/dashboards/simple/widgets.ts'
import { isSameDashboardPin, type SimpleViewRecord } from '#common/dashboards/simpleHome.ts'

type Layout = { pages?: SimplePage[]; widgets?: SimpleWidgetItem[] } | null

/** The charts and reports that somebody has pinned anywhere in a workspace, each once. */
export function listPins(records: readonly SimpleViewRecord[], workspaceId: string) {
  const pins: SimpleWidgetItem[] = []
  for (const { scope, value } of records) {
    // The match ends at a colon: `saved-report-quay:pin-1` gives `quay`. A scope of another sort
    // gives undefined and is passed over.
    const [, place] = /^(?:dashboard|app-layout|saved-chart|saved-report)-([\w-]+)/.exec(scope) ?? []
    if (place !== workspaceId) continue
    const layout = value as Layout
    // A value with neither `pages` nor `widgets` is taken to be a single saved widget.
    const widgets = layout?.pages?.flatMap(page => page.widgets) ?? layout?.widgets ?? [value as SimpleWidgetItem]
    for (const widget of widgets) {
      const isOwn = typeof widget.chart === 'object' || widget.report || widget.savedWidget
      if (isOwn && !pins.some(known => isSameDashboardPin(known, widget))) pins.push(widget)
    }
  }
  return pins
}
