import { canOpenTaskAutomation, type ReadAccess } from '#common/access/workspaceAccess.ts'
import type { PinSource, SimpleWidgetItem } from '#common/dashboards/simple/widgets.ts'

interface Page {
  widgets?: SimpleWidgetItem[]
}

export interface SimpleViewRecord {
  scope: string
  revision: number
  value: unknown
}

/** The application to which each widget belongs, in the order in which people find them. */
const appOfKind: Record<string, string> = {
  clock: 'clock',
  tasks: 'tasks',
  inbox: 'inbox',
  waiting: 'inbox',
  chat: 'chat',
  reply: 'chat',
  meet: 'meet',
  upcoming: 'meet',
  calendar: 'calendar',
  automations: 'automations',
  documents: 'documents',
  clips: 'clips',
  forms: 'forms',
  email: 'email',
  crm: 'crm',
  rollcall: 'rollcall',
  members: 'members',
  remote: 'remote',
  vault: 'vault',
  platformAdmin: 'platformAdmin',
}
const partsOfHome = ['inbox', 'chat', 'tasks']

export const homeWidgetApp = (kind: string) => appOfKind[kind] ?? 'home'

/** With these a home page begins. */
export const defaultHomeWidgets: readonly SimpleWidgetItem[] = [
  { id: 'tasks', width: 2, height: 2 },
  { id: 'inbox', width: 1, height: 2, mobile: { width: 2, height: 2 } },
  { id: 'meet', width: 1, height: 1, mobile: { width: 2, height: 1 } },
  { id: 'calendar', width: 2, height: 1 },
  { id: 'waiting', width: 2, height: 1 },
  { id: 'clock', width: 2, height: 1 },
]

type HomeAccess = Pick<ReadAccess, 'loading' | 'workspace' | 'isAppVisible' | 'canAccessApp'> & ReadAccess

const isOpen = (access: HomeAccess, app: string) => access.isAppVisible(app) && access.canAccessApp(app)

/** The widgets of applications that somebody may put on their home. */
export function availableHomeWidgets(access: HomeAccess) {
  if (access.loading || !access.workspace?.id) return []
  return Object.entries(appOfKind).flatMap(([kind, app]) => {
    if (kind === 'clock') return kind
    if (kind === 'automations') return canOpenTaskAutomation(access) ? kind : []
    if (kind === 'members') return access.canManageMembers ? kind : []
    if (kind === 'platformAdmin') return access.isRiridaStaff || access.isPlatformAdmin ? kind : []
    return isOpen(access, partsOfHome.includes(app) ? 'home' : app) ? kind : []
  })
}

/** What somebody sees of a page. */
export function visibleDashboardWidgets({ widgets = [] }: Page, access: HomeAccess) {
  const allowed = availableHomeWidgets(access)
  const hasHome = allowed.length > 0 && isOpen(access, 'home')
  return widgets.filter(({ id, chart, report, savedWidget }) => {
    if (allowed.includes(id)) return true
    if (!hasHome) return false
    if (savedWidget) return isOpen(access, savedWidget.app)
    const source = typeof chart === 'object' ? chart.source : undefined
    return chart ? !source || isOpen(access, source) : !!report
  })
}

const isEqual = (one: object, other: object, fields: readonly string[]) =>
  fields.every(
    field => JSON.stringify(one[field as keyof typeof one]) === JSON.stringify(other[field as keyof typeof other]),
  )

/** Whether two widgets show the same, whatever they are called. */
export function isSameDashboardPin(one: PinSource, other: PinSource) {
  if (one.savedWidget && other.savedWidget)
    return isEqual(one.savedWidget, other.savedWidget, ['widgetId', 'dashboardId'])
  if (one.chart && other.chart) {
    if ((one.project ?? '') !== (other.project ?? '')) return false
    if (typeof one.chart === 'string' || typeof other.chart === 'string') return one.chart === other.chart
    if (one.chart.id && one.chart.id === other.chart.id) return true
    const [first, second] = [one.chart, other.chart].map(chart => ({ ...chart, display: chart.display ?? 'auto' }))
    return isEqual(first!, second!, ['display', 'source', 'measure', 'group', 'name'])
  }
  if (!one.report || !other.report) return false
  const [id, otherId] = [one, other].map(({ libraryId, report }) => libraryId ?? report!.id)
  if (id && id === otherId) return true
  return isEqual(one.report, other.report, Object.keys({ ...one.report, ...other.report }))
}

/** A new pin of a chart, report or widget. Put on several pages, it stays one: whatever changes it changes all of these. */
export function dashboardPinEntry({ title, chart, project, report, libraryId, savedWidget, width }: PinSource) {
  const source = { title, chart, project: chart && project, report, libraryId, savedWidget }
  const kept = Object.fromEntries(Object.entries(source).filter(([, value]) => value !== undefined && value !== ''))
  return {
    ...kept,
    id: `pin-${Math.random().toString(36).slice(2)}`,
    width: width ?? (report ? 2 : 1),
    height: 2,
    // In half of its width, a phone has no room for bars beside their names.
    ...(!report && { mobile: { width: 2, height: 2 } }),
  } as SimpleWidgetItem
}

/** What a report is asked that somebody pins about their own work, unless more is said. */
export const reportOnOwnWork = (email: string) => ({
  kind: 'member',
  member_email: email,
  scope_id: email,
  relation: 'assigned',
  include_subtasks: true,
  search: '',
  project: '',
  measure: 'tasks',
})

/** Where the latest form of a pinned chart or report lies, for all pages that show it. */
export const pinSourceScope = (workspaceId: string, { id, chart }: SimpleWidgetItem) =>
  `saved-${chart ? 'chart' : 'report'}-${workspaceId}:${id}`

/** Where the widgets of an application's own page lie. */
export const sourcePageScope = (workspaceId: string, page: string) => `app-layout-${workspaceId}:${page}`

/** The workspace whose layout lies there, or nothing for what is no layout. */
export const workspaceOfLayout = (scope: string) => /^(?:dashboard|app-layout)-([\w-]+)(?=:|$)/.exec(scope)?.[1]

/** The same records, whose layouts show each pinned chart and report in its latest form. */
export function applySourceRecords<Kept extends SimpleViewRecord>(records: readonly Kept[]) {
  const sources = new Map(records.map(({ scope, value }) => [scope, value as PinSource | null]))
  return records.map(record => {
    const workspace = workspaceOfLayout(record.scope)
    const layout = record.value as (Page & { pages?: Page[] }) | null
    if (!workspace || !layout) return record
    const update = (page: Page) => ({
      ...page,
      widgets: page.widgets?.map(widget => {
        const source = sources.get(pinSourceScope(workspace, widget))
        if (!source) return widget
        const { title, chart, report } = source
        return widget.chart ? { ...widget, title, chart } : { ...widget, title, report }
      }),
    })
    return { ...record, value: layout.pages ? { ...layout, pages: layout.pages.map(update) } : update(layout) }
  })
}

/** The page on which a widget's title leads, with its query. */
export function dashboardWidgetLink(
  { id, chart, project, report, savedWidget }: SimpleWidgetItem,
  { workspace, slide }: { workspace?: { id: string } | null; slide?: { id: string } | null },
) {
  const to = (page: string, query: Record<string, string | undefined> = {}) => {
    const given = Object.entries(query).flatMap(([name, value]) =>
      value ? `${name}=${encodeURIComponent(value)}` : [],
    )
    return [page, given.join('&')].filter(Boolean).join('?')
  }
  const workspace_id = workspace?.id
  if (savedWidget?.app === 'crm') return to('CRM', { section: 'reports', dashboard: savedWidget.dashboardId })
  if (savedWidget) return to('DashboardView', { id: savedWidget.dashboardId })
  if (report || typeof chart === 'object') return to('Reports', { workspace_id, slide: slide?.id, pin: id })
  const [, planning] = /^planning-(.*)/.exec(chart ?? '') ?? []
  if (planning)
    return to('Reports', {
      workspace_id,
      planning: '1',
      p_view: planning,
      p_location: project && `list:${project}`,
    })
  if (/meeting|organizer/.test(chart ?? '')) return 'Meet'
  if (chart === 'calendar-mix' || chart === 'calendar-flow') return 'Calendar'
  return to('Reports', { workspace_id, project })
}
