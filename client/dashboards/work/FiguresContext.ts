import { createContext, use } from 'react'
import type { DashboardRow, DashboardRows } from '#client/dashboards/work/dashboardRows.ts'
import type { Day } from '#common/core/days.ts'
import type { queryOfFigure } from '#common/dashboards/figures/queryOfFigure.ts'
import type { WorkRows } from '#common/dashboards/figures/workRows.ts'
import type { MeetingChoice } from '#common/meetings/meetingFigures.ts'
import type { PlanningQuery } from '#common/planning/planningQuery.ts'

export type Signal = keyof WorkRows['signalCounts']

/** What all widgets and charts of a dashboard show, and where each number leads. */
export interface Figures {
  rows: DashboardRows
  today: Day
  /** Whether this is all that the person may open, or their own work alone. */
  isWide: boolean
  /** Only the tasks of this list, or "". */
  project: string
  /** The report that lists what a number counts. */
  reportOn: <Of extends Parameters<typeof queryOfFigure>[0]>(
    set: Of,
    row: WorkRows[Of][number],
    series?: string,
  ) => string
  reportOnSignal: (signal: Signal) => string
  /** They are counted by themselves: until that is done, nobody may say that there are none. */
  meetings: { isCounted: boolean; error?: unknown; reload: () => void }
  /** Lists the meetings that a number counts. */
  openMeetings: (title: string, choice: MeetingChoice) => void
  /** Opens what one number of a chart counts, or without a row all of them. */
  follow: (set: Exclude<keyof DashboardRows, 'signalCounts'>, row?: DashboardRow, series?: string) => void
  followQuery: (query: PlanningQuery, label: string) => void
}

export const FiguresContext = createContext<Figures | null>(null)

export function useFigures() {
  const figures = use(FiguresContext)
  if (!figures) throw new Error('Widgets stand on a dashboard')
  return figures
}
