import { groupBy } from '#common/core/groupBy.ts'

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

/** How many rows of the board a widget of each height takes: a low and a middle one are together as high as a high one. */
export const WIDGET_ROWS = [2, 3, 5] as const

const COLUMNS = 6

/** Where browsers put widgets on a wide board: each behind the one before, in the next row that has room. */
function placeWidgets(widgets: readonly SimpleWidgetItem[]) {
  const taken = new Set<string>()
  let [row, column] = [0, 0]
  const placed = widgets.map(({ id, width, height }) => {
    const [span, rows] = [widgetColumnSpan(width, false), WIDGET_ROWS[height - 1] ?? 3]
    const cells = () =>
      Array.from({ length: span * rows }, (_, at) => `${row + Math.floor(at / span)} ${column + (at % span)}`)
    while (column + span > COLUMNS || cells().some(cell => taken.has(cell)))
      if (column + span < COLUMNS) column++
      else [row, column] = [row + 1, 0]
    for (const cell of cells()) taken.add(cell)
    return { id, width, row, column, height, span, rows }
  })
  return { placed, taken }
}

/** Which widgets take the rest of their row, because a small meeting or inbox beside a half would leave a column empty. */
export function fillRowWidgets(widgets: readonly SimpleWidgetItem[], isPhone: boolean) {
  if (isPhone) return new Set<string>()
  const { placed, taken } = placeWidgets(widgets)
  const canGrow = ({ id, width }: (typeof placed)[number]) => width === 1 && ['meet', 'inbox'].includes(id)
  const rows = groupBy(placed, ({ row, height }) => `${row} ${height}`).values()
  const inRow = [...rows].flatMap(beside =>
    beside.reduce((sum, { span }) => sum + span, 0) === COLUMNS - 1 ? (beside.findLast(canGrow) ?? []) : [],
  )
  // Beside one of another height, the column behind it may be empty too.
  const atEnd = placed.filter(
    widget =>
      canGrow(widget) &&
      widget.column + widget.span === COLUMNS - 1 &&
      Array.from({ length: widget.rows }, (_, at) => `${widget.row + at} ${COLUMNS - 1}`).every(
        cell => !taken.has(cell),
      ),
  )
  return new Set([...inRow, ...atEnd].map(({ id }) => id))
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
