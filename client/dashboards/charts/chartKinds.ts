import type { DashboardText } from '#client/dashboards/work/copy.ts'
import type { DashboardRows } from '#client/dashboards/work/dashboardRows.ts'
import type { RiridaIcon } from '#client/ui/icons/drawing/createIconComponent.tsx'
import { RiridaActivity } from '#client/ui/icons/RiridaActivity.ts'
import { RiridaAlert } from '#client/ui/icons/RiridaAlert.ts'
import { RiridaBarChart } from '#client/ui/icons/RiridaBarChart.ts'
import { RiridaClock } from '#client/ui/icons/RiridaClock.ts'
import { RiridaFlag } from '#client/ui/icons/RiridaFlag.ts'
import { RiridaFolderKanban } from '#client/ui/icons/RiridaFolderKanban.ts'
import { RiridaHourglass } from '#client/ui/icons/RiridaHourglass.ts'
import { RiridaPeople } from '#client/ui/icons/RiridaPeople.ts'
import { RiridaPlainCalendar } from '#client/ui/icons/RiridaPlainCalendar.ts'
import { RiridaPlainMeet } from '#client/ui/icons/RiridaPlainMeet.ts'
import { RiridaPlainTasks } from '#client/ui/icons/RiridaPlainTasks.ts'

export interface ChartKind {
  id: string
  icon: RiridaIcon
  title: DashboardText
  about: DashboardText
  form: 'ring' | 'bars' | 'column' | 'area'
  set: Exclude<keyof DashboardRows, 'signalCounts'>
  /** What it shows of each row: its value, if nothing else. */
  series?: readonly string[]
  /** Only for whoever sees everybody's work. */
  isWide?: true
}

/** All charts that people find ready, in the order in which they choose among them. */
export const chartKinds: readonly ChartKind[] = [
  {
    id: 'calendar-mix',
    icon: RiridaPlainCalendar,
    title: 'Tasks and meetings ahead',
    about: 'The next seven days',
    form: 'area',
    set: 'calendarDays',
    series: ['tasks', 'meetings'],
  },
  {
    id: 'upcoming-tasks',
    icon: RiridaPlainTasks,
    title: 'Upcoming tasks',
    about: 'The next seven days',
    form: 'column',
    set: 'calendarDays',
    series: ['tasks'],
  },
  {
    id: 'upcoming-meetings',
    icon: RiridaPlainMeet,
    title: 'Upcoming meetings',
    about: 'The next seven days',
    form: 'column',
    set: 'calendarDays',
    series: ['meetings'],
  },
  {
    id: 'meeting-duration',
    icon: RiridaHourglass,
    title: 'Time in meetings',
    about: 'In minutes, for the next seven days',
    form: 'column',
    set: 'calendarDays',
    series: ['minutes'],
  },
  {
    id: 'due-pressure',
    icon: RiridaAlert,
    title: 'Due dates',
    about: 'Open tasks by when they are due',
    form: 'ring',
    set: 'duePressureRows',
  },
  {
    id: 'priority-pressure',
    icon: RiridaFlag,
    title: 'Priority',
    about: 'Open tasks by how much they matter',
    form: 'ring',
    set: 'priorityRows',
  },
  {
    id: 'status-mix',
    icon: RiridaBarChart,
    title: 'Status',
    about: 'Where all tasks stand',
    form: 'ring',
    set: 'statusRows',
  },
  {
    id: 'personal-due-map',
    icon: RiridaPlainTasks,
    title: 'My due dates',
    about: 'Your own open tasks by when they are due',
    form: 'column',
    set: 'personalDueRows',
  },
  {
    id: 'meeting-responses',
    icon: RiridaPeople,
    title: 'Meeting answers',
    about: 'Who comes to the meetings of the next seven days',
    form: 'ring',
    set: 'responseRows',
  },
  {
    id: 'organizer-load',
    icon: RiridaPlainMeet,
    title: 'Who holds the meetings',
    about: 'The next seven days',
    form: 'bars',
    set: 'organizerRows',
    isWide: true,
  },
  {
    id: 'list-risk',
    icon: RiridaPlainTasks,
    title: 'Lists at risk',
    about: 'Open tasks that are late or due within a week',
    form: 'bars',
    set: 'listRiskRows',
    series: ['overdue', 'soon', 'otherOpen'],
  },
  {
    id: 'open-by-space',
    icon: RiridaFolderKanban,
    title: 'Open by space',
    about: 'Where the open tasks lie',
    form: 'bars',
    set: 'openBySpaceRows',
  },
  {
    id: 'open-by-list',
    icon: RiridaPlainTasks,
    title: 'Open by list',
    about: 'Where the open tasks lie',
    form: 'bars',
    set: 'openByListRows',
  },
  {
    id: 'due-today-by-space',
    icon: RiridaPlainCalendar,
    title: 'Due today, by space',
    about: 'Where something has to be done today',
    form: 'bars',
    set: 'dueTodayBySpaceRows',
  },
  {
    id: 'my-status-mix',
    icon: RiridaBarChart,
    title: 'My statuses',
    about: 'Where your own tasks stand',
    form: 'ring',
    set: 'myStatusRows',
  },
  {
    id: 'space-completion',
    icon: RiridaFolderKanban,
    title: 'Done by space',
    about: 'Completed tasks beside what is still open',
    form: 'bars',
    set: 'spaceCompletionRows',
    series: ['completed', 'open'],
  },
  {
    id: 'list-completion',
    icon: RiridaPlainTasks,
    title: 'Done by list',
    about: 'Completed tasks beside what is still open',
    form: 'bars',
    set: 'listCompletionRows',
    series: ['completed', 'open'],
  },
  {
    id: 'completion-trend',
    icon: RiridaActivity,
    title: 'Created and completed',
    about: 'The last seven days',
    form: 'area',
    set: 'trendRows',
    series: ['created', 'completed'],
  },
  {
    id: 'activity-trend',
    icon: RiridaActivity,
    title: 'Created and changed',
    about: 'The last seven days',
    form: 'area',
    set: 'trendRows',
    series: ['created', 'updated'],
  },
  {
    id: 'unassigned-work',
    icon: RiridaPeople,
    title: 'Without anybody',
    about: 'Open tasks that nobody does, by space',
    form: 'bars',
    set: 'unassignedBySpaceRows',
    isWide: true,
  },
  {
    id: 'unscheduled-work',
    icon: RiridaClock,
    title: 'Without a date',
    about: 'Open tasks that are never due, by space',
    form: 'bars',
    set: 'unscheduledRows',
  },
  {
    id: 'stale-work',
    icon: RiridaHourglass,
    title: 'Quiet work',
    about: 'Untouched for 7, 14 and 30 days',
    form: 'column',
    set: 'staleRows',
  },
  {
    id: 'review-blocked',
    icon: RiridaAlert,
    title: 'Review and blocked',
    about: 'What waits for somebody',
    form: 'ring',
    set: 'reviewBlockedRows',
  },
  {
    id: 'workload',
    icon: RiridaPeople,
    title: 'Open work by person',
    about: 'Who has how much to do',
    form: 'bars',
    set: 'peopleRows',
  },
  {
    id: 'calendar-flow',
    icon: RiridaPlainCalendar,
    title: 'The week ahead',
    about: 'What the next seven days hold',
    form: 'column',
    set: 'calendarDays',
    series: ['tasks', 'meetings'],
  },
  {
    id: 'accepted-meetings',
    icon: RiridaPlainMeet,
    title: 'Meetings I come to',
    about: 'The next seven days',
    form: 'column',
    set: 'acceptedRows',
  },
]

/** Views of planned work that stand beside them: each is called as in its report. */
export const planningKinds = (['time', 'sprint', 'workload', 'quality', 'progress'] as const).map(planning => ({
  id: `planning-${planning}`,
  icon: RiridaBarChart,
  planning,
}))

/** The one that always stands there. */
export const defaultChart = (isWide: boolean) => (isWide ? 'status-mix' : 'my-status-mix')
