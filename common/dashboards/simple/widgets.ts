// The simple home is a row of pages, and each page a board of widgets: parts of the applications, and charts and reports
// that people have pinned there.

interface Chart {
  id?: string
  /** The application whose records it counts. */
  source?: string
  measure?: string
  group?: string
  name?: string
  display?: string
}

type Report = Record<string, unknown> & { id?: string }

/** What can be pinned: one of `chart`, `report` and `savedWidget`. */
export interface PinSource {
  title?: string
  /** The name of a chart that all know, or how to draw one. */
  chart?: string | Chart
  /** The list to which a chart is limited. */
  project?: string
  report?: Report
  libraryId?: string
  savedWidget?: { app: string; widgetId: string; dashboardId: string }
  width?: number
}

export const CLOCK_FACES = ['analog', 'flip', 'dial'] as const

export interface WidgetClock {
  /** Such as "Asia/Tehran". */
  zone: string
  face: (typeof CLOCK_FACES)[number]
}

/** In steps: a third, half or the whole of a wide board, and three heights. */
export interface WidgetSize {
  width: number
  height: number
}

export interface SimpleWidgetItem extends PinSource {
  /** The kind of a part of an application, such as "clips"; what is pinned has an id of its own. */
  id: string
  width: number
  height: number
  /** On a phone, if it is to be different there: half or the whole of its width. */
  mobile?: WidgetSize
  /** "brief" for the next meeting without its tasks and its agenda. */
  variant?: string
  /** Of a clock: one to eight. */
  clocks?: WidgetClock[]
}

export interface SimplePage {
  /** The first page is "home". */
  id: string
  /** Only the first page may have none. */
  title: string
  /** Its widgets do not show. */
  hidden: boolean
  widgets: SimpleWidgetItem[]
}

/** The pages of somebody in a workspace, as they have seen them. */
export interface SimplePagesRecord {
  scope: string
  revision: number
  pages: SimplePage[]
}

export const MOST_WIDGETS = 48

/** What draws the widget: `clips` is drawn by `clips.widget.tsx`. */
export const kindOfWidget = ({ id, savedWidget, chart, report }: SimpleWidgetItem) =>
  savedWidget ? 'savedWidget' : chart ? 'chart' : report ? 'report' : id

export function effectiveWidgetSize({ width, height, mobile }: SimpleWidgetItem, isPhone: boolean): WidgetSize {
  if (!isPhone) return { width, height }
  return mobile ?? { width: Math.min(2, width), height }
}

/** How many of the six columns it takes. */
export const widgetColumnSpan = (width: number, isPhone: boolean) =>
  isPhone ? (width > 1 ? 6 : 3) : width > 2 ? 6 : width > 1 ? 3 : 2

/** Which widgets take the rest of their row, because a small meeting or inbox beside a half would leave a column empty. */
export function fillRowWidgets(widgets: readonly SimpleWidgetItem[], isPhone: boolean) {
  const filling = new Set<string>()
  if (isPhone) return filling
  let taken = 0
  let candidate: string | undefined
  const endRow = () => {
    if (taken === 5 && candidate) filling.add(candidate)
    taken = 0
    candidate = undefined
  }
  for (const { id, width } of widgets) {
    const span = widgetColumnSpan(width, false)
    if (taken + span > 6) endRow()
    taken += span
    if (width === 1 && ['meet', 'inbox'].includes(id)) candidate = id
  }
  endRow()
  return filling
}

/** The same widgets, with one of them in the place of another, whose neighbours make room. */
export function moveWidget<Widget extends { id: string }>(widgets: readonly Widget[], id: string, target: string) {
  const [from, to] = [id, target].map(wanted => widgets.findIndex(widget => widget.id === wanted)) as [number, number]
  if (from < 0 || to < 0 || from === to) return [...widgets]
  return widgets.toSpliced(from, 1).toSpliced(to, 0, widgets[from]!)
}

/** The widget in another size: on a phone, only there. */
export const resizeWidget = (widget: SimpleWidgetItem, size: WidgetSize, isPhone: boolean): SimpleWidgetItem =>
  isPhone ? { ...widget, mobile: size } : { ...widget, ...size }
