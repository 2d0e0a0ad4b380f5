import { createContext, type MouseEvent, use } from 'react'
import type { GanttPeriod } from '#client/tasks/views/gantt/ganttPeriod.ts'
import type { CalendarPeriods } from '#common/calendar/calendarPeriods.ts'
import type { Day } from '#common/core/days.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { StatusRecord } from '#common/tasks/statusVocabulary.ts'

type Task = RecordOf<'Task'>

/** What people see and do in a chart of tasks. */
export interface GanttHandlers {
  /** Those that the tasks can have. */
  statusOptions: readonly StatusRecord[]
  /** For tasks from many places. Without an answer the options count. */
  resolveTaskStatus?: (task: Task) => StatusRecord | null | undefined
  /** For places with priorities of their own. */
  resolveTaskPriority?: (task: Task) => { color: string } | null | undefined
  onTaskClick?: (task: Task) => void
  onTaskContextMenu?: (task: Task, event: MouseEvent) => void
}

interface Gantt extends GanttHandlers {
  calendar: CalendarPeriods
  period: GanttPeriod
  showsSubtasks: boolean
  showDay: (day: Day) => void
  toggle: (taskId: string) => void
}

export const GanttContext = createContext<Gantt | null>(null)

export function useGantt() {
  const chart = use(GanttContext)
  if (!chart) throw new Error('Rows of a chart stand in a GanttView')
  return chart
}
