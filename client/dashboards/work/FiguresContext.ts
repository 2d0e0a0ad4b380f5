import { createContext, use } from 'react'
import type { Day } from '#common/core/days.ts'
import type { queryOfFigure } from '#common/dashboards/figures/queryOfFigure.ts'
import type { WorkRows } from '#common/dashboards/figures/workRows.ts'

export type Signal = 'open' | 'overdue' | 'today' | 'completed'

/** What all widgets of a dashboard show, and where each number leads. */
export interface Figures {
  rows: WorkRows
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
}

export const FiguresContext = createContext<Figures | null>(null)

export function useFigures() {
  const figures = use(FiguresContext)
  if (!figures) throw new Error('Widgets stand on a dashboard')
  return figures
}
