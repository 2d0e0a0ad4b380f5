/*
 * Makes up the widgets of a new page from the chosen starter, the apps that the person may use and
 * the work on which they may report. Titles come in ready, so nothing here depends on the
 * language. Reports start from `reportOnOwnWork` and change only what the starter asks
 * differently.
 */
import type { SharedLayoutTitles } from '#common/dashboards/sharedLayout.ts'
import type { SimpleWidgetItem } from '#common/dashboards/simple/widgets.ts'
import {
  availableHomeWidgets,
  dashboardPinEntry,
  defaultHomeWidgets,
  reportOnOwnWork,
} from '#common/dashboards/simpleHome.ts'

export type Starter = 'blank' | 'personal' | 'insights' | 'planning' | 'team'

export interface PinTitles extends SharedLayoutTitles {
  deadlines: string
  teamCapacity: string
}

interface StarterFor {
  access: Parameters<typeof availableHomeWidgets>[0]
  email: string
  /** On whose work the person may report, once that is known. */
  scopes?: { workspace_wide: boolean; teams: { id: string }[] }
  titles: PinTitles
}

/** With what a new page begins. */
export function starterPageWidgets(
  starter: Starter,
  { access, email, scopes, titles }: StarterFor,
): SimpleWidgetItem[] {
  const allowed = availableHomeWidgets(access)
  const apps = defaultHomeWidgets.filter(({ id }) => allowed.includes(id))
  // `asked` is spread last so that it wins: the pin for deadlines replaces the focus 'tasks' by
  // 'planning'.
  const pin = (title: string, asked: object, width?: number) =>
    dashboardPinEntry({ title, report: { ...reportOnOwnWork(email), focus: 'tasks', ...asked }, width })
  const overdue = pin(titles.overdue, { status: 'overdue' })

  if (starter === 'blank') return []
  if (starter === 'personal') return apps
  if (starter === 'insights') {
    const chart = 'my-status-mix'
    return [
      dashboardPinEntry({ title: titles.sharedCharts[chart], chart }),
      pin(titles.openWork, { status: 'open' }),
      overdue,
    ]
  }
  if (starter === 'planning')
    return [
      pin(titles.deadlines, { focus: 'planning', status: 'all', planning: 'p_view=health' }),
      overdue,
      pin(titles.unscheduled, { status: 'unscheduled' }),
    ]

  // Only 'team' is left here, since the other starters have returned.
  const own = apps.filter(({ id }) => ['tasks', 'waiting', 'meet'].includes(id))
  const team = scopes?.teams[0]
  // As long as `scopes` is unknown, the page gets the apps alone, without a report on capacity.
  if (!scopes?.workspace_wide && !team) return own
  // The whole workspace goes before a team, and of several teams the first is taken. `team!` holds
  // because the line above returned if there was neither.
  const whose = scopes?.workspace_wide ? { kind: 'workspace', scope_id: '' } : { kind: 'team', scope_id: team!.id }
  const capacity = { ...whose, member_email: '', focus: 'planning', status: 'all', planning: 'p_view=workload' }
  return [...own, pin(titles.teamCapacity, capacity, 3)]
}
