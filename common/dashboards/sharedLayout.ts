import { MOST_WIDGETS, type PinSource, type SimpleWidgetItem } from '#common/dashboards/simple/widgets.ts'
import { availableHomeWidgets, dashboardPinEntry, reportOnOwnWork } from '#common/dashboards/simpleHome.ts'

// A page of the simple home can be handed on as a link. It says which widgets there are and how large, and nothing of what they
// show: whoever opens it sees their own work in them.

const CHARTS = ['my-status-mix', 'status-mix', 'completion-trend', 'space-completion', 'workload'] as const
const PLANNING_VIEWS = ['health', 'quality', 'progress', 'accuracy'] as const
const WORK = ['open', 'overdue', 'today', 'unscheduled'] as const
const LONGEST_TEXT = 3500

type Access = Parameters<typeof availableHomeWidgets>[0]

/** What the widgets are called for their new owner. */
export interface SharedLayoutTitles {
  sharedCharts: Record<(typeof CHARTS)[number], string>
  sharedPlanning: Record<(typeof PLANNING_VIEWS)[number], string>
  openWork: string
  overdue: string
  today: string
  unscheduled: string
}

const isOneOf = <Name extends string>(names: readonly Name[], value: unknown): value is Name =>
  names.includes(value as Name)

/** The text of a link. What only its owner could see is left out, so it may be an empty list. */
export function serializeSimpleDashboardLayout(widgets: readonly SimpleWidgetItem[], access: Access) {
  const allowed = availableHomeWidgets(access)

  function describe({ id, chart, project, report }: SimpleWidgetItem) {
    if (allowed.includes(id)) return ['widget', id]
    if (!allowed.includes('tasks')) return
    if (!project && isOneOf(CHARTS, chart)) return ['chart', chart]
    if (report?.kind !== 'member') return
    if (report.focus !== 'planning') return isOneOf(WORK, report.status) ? ['work', report.status] : undefined
    const [, view] = /(?:^|[?&])p_view=(\w+)/.exec(String(report.planning)) ?? []
    return isOneOf(PLANNING_VIEWS, view) ? ['planning', view] : undefined
  }

  const entries = widgets.flatMap(widget => {
    const { width, height, mobile } = widget
    const described = describe(widget)
    return described ? [[...described, width, height, mobile?.width ?? 0, mobile?.height ?? 0]] : []
  })
  return JSON.stringify(entries)
}

type Entry = [kind: string, id: string, width: number, height: number, phoneWidth: number, phoneHeight: number]

function isEntry(value: unknown): value is Entry {
  if (!Array.isArray(value) || value.length !== 6) return false
  const [kind, id, ...sizes] = value as unknown[]
  if (typeof kind !== 'string' || typeof id !== 'string' || !sizes.every(size => Number.isInteger(size))) return false
  const [width, height, phoneWidth, phoneHeight] = sizes as number[]
  const isWithin = (size = 0, least: number, most: number) => size >= least && size <= most
  return (
    isWithin(width, 1, 3) &&
    isWithin(height, 1, 3) &&
    isWithin(phoneWidth, 0, 2) &&
    isWithin(phoneHeight, 0, 3) &&
    !phoneWidth === !phoneHeight
  )
}

function readEntries(text: string) {
  if (text.length > LONGEST_TEXT) return []
  try {
    const entries: unknown = JSON.parse(text)
    return Array.isArray(entries) && entries.length <= MOST_WIDGETS ? entries.filter(isEntry) : []
  } catch {
    return []
  }
}

/** The widgets of such a text, as far as somebody may have them, about their own work. Anybody can have written it. */
export function parseSimpleDashboardLayout(
  text: string,
  access: Access,
  memberEmail: string,
  titles: SharedLayoutTitles,
): SimpleWidgetItem[] {
  const allowed = availableHomeWidgets(access)
  const known = new Set<string>()

  function sourceOf(kind: string, id: string): PinSource | undefined {
    if (!allowed.includes('tasks') || !memberEmail) return
    if (kind === 'chart' && isOneOf(CHARTS, id)) return { title: titles.sharedCharts[id], chart: id, project: '' }
    const report = reportOnOwnWork(memberEmail)
    if (kind === 'planning' && isOneOf(PLANNING_VIEWS, id)) {
      const planning = { focus: 'planning', status: 'all', planning: `p_view=${id}` }
      return { title: titles.sharedPlanning[id], report: { ...report, ...planning } }
    }
    if (kind === 'work' && isOneOf(WORK, id))
      return { title: titles[id === 'open' ? 'openWork' : id], report: { ...report, focus: 'tasks', status: id } }
  }

  return readEntries(text).flatMap(([kind, id, width, height, phoneWidth, phoneHeight]) => {
    const name = JSON.stringify([kind, id])
    if (known.has(name)) return []
    known.add(name)
    const size = { width, height, mobile: phoneWidth ? { width: phoneWidth, height: phoneHeight } : undefined }
    if (kind === 'widget') return allowed.includes(id) ? { id, ...size } : []
    const source = sourceOf(kind, id)
    return source ? { ...dashboardPinEntry(source), ...size } : []
  })
}
