/*
 * Lists the widgets that a dashboard can hold, with their words, icons, usual sizes and the
 * function that draws each one. A stored widget is tied to its kind by the id, and roomOf turns
 * its size into the Room that draw gets. Most entries only pass a limit from that room to a
 * component, and several share one component and differ in the set or series they hand over.
 */
import type { ReactNode } from 'react'
import type { DashboardText } from '#client/dashboards/work/copy.ts'
import type { DashboardWidgetSize } from '#client/dashboards/work/widgetLayout.ts'
import { Agenda } from '#client/dashboards/work/widgets/Agenda.tsx'
import {
  DueDates,
  GapsBySpace,
  ListProgress,
  MeetingAnswers,
  OwnStatuses,
  Priorities,
  QuietWork,
  Resources,
  SpacesAtRisk,
  WorkByPerson,
} from '#client/dashboards/work/widgets/figureWidgets.tsx'
import { Glance } from '#client/dashboards/work/widgets/Glance.tsx'
import { Pulse } from '#client/dashboards/work/widgets/Pulse.tsx'
import { StatusShares } from '#client/dashboards/work/widgets/StatusShares.tsx'
import { BusiestTasks, LateTasks, PressingTasks, RecentTasks } from '#client/dashboards/work/widgets/taskWidgets.tsx'
import { WeekAhead } from '#client/dashboards/work/widgets/WeekAhead.tsx'
import type { RiridaIcon } from '#client/ui/icons/drawing/createIconComponent.tsx'
import { RiridaActivity } from '#client/ui/icons/RiridaActivity.ts'
import { RiridaAlert } from '#client/ui/icons/RiridaAlert.ts'
import { RiridaBarChart } from '#client/ui/icons/RiridaBarChart.ts'
import { RiridaClock } from '#client/ui/icons/RiridaClock.ts'
import { RiridaDashboard } from '#client/ui/icons/RiridaDashboard.ts'
import { RiridaFlag } from '#client/ui/icons/RiridaFlag.ts'
import { RiridaFolderKanban } from '#client/ui/icons/RiridaFolderKanban.ts'
import { RiridaHourglass } from '#client/ui/icons/RiridaHourglass.ts'
import { RiridaPeople } from '#client/ui/icons/RiridaPeople.ts'
import { RiridaPlainCalendar } from '#client/ui/icons/RiridaPlainCalendar.ts'
import { RiridaPlainMeet } from '#client/ui/icons/RiridaPlainMeet.ts'
import { RiridaPlainTasks } from '#client/ui/icons/RiridaPlainTasks.ts'
import { RiridaTarget } from '#client/ui/icons/RiridaTarget.ts'
import type { WorkRows } from '#common/dashboards/figures/workRows.ts'

/**
 * What a widget can fill at a given size. Components take it as a limit, so that a list ends where
 * its widget does.
 */
interface Room {
  /** How many lines of 24 and of 36 pixels fit. */
  lines: number
  rows: number
  isTall: boolean
}

export interface WidgetKind {
  /**
   * Stored layouts keep this as their type, and defaultLayout names eight of them. readLayout
   * accepts any type that is not blank, so it does not notice when an id here is renamed: both
   * places must change together, and layouts on devices keep the old one.
   */
  id: string
  icon: RiridaIcon
  /**
   * The size that suits this kind. A placed widget stores its own, which may differ: readLayout
   * makes a "priority-now" without a valid size wide, though the kind is large. So draw must go by
   * the room it is given.
   */
  size: DashboardWidgetSize
  title: DashboardText
  /** What it shows, for those who look for one. */
  about: DashboardText
  /** Of people who see their own work alone. */
  own?: { title: DashboardText; about: DashboardText }
  /** Where its head leads. */
  leadsTo?: 'MyTasks' | 'MyTasks?due=overdue' | 'Calendar'
  /** How many there are in all, beside the title. */
  count?: (rows: WorkRows) => { count: number; one: '{0} is late' | '{0} task'; more: '{0} are late' | '{0} tasks' }
  /**
   * Gets the room of the placed widget, and whether the figures cover the whole workspace or only
   * the person's own work.
   */
  draw: (room: Room, isWide: boolean) => ReactNode
}

/** All widgets that there are, in the order in which people choose among them. */
export const widgetKinds: readonly WidgetKind[] = [
  {
    id: 'overview-signals',
    icon: RiridaDashboard,
    size: 'wide',
    title: 'At a glance',
    about: 'How much is open, late and done',
    // Five figures at any size, so the room is not asked.
    draw: () => <Glance />,
  },
  {
    id: 'priority-now',
    icon: RiridaTarget,
    size: 'large',
    title: 'Most urgent',
    about: 'What deserves attention first',
    leadsTo: 'MyTasks',
    // Counts all that is overdue, not the tasks listed below it, which end at the limit.
    count: ({ signalCounts }) => ({ count: signalCounts.overdue, one: '{0} is late', more: '{0} are late' }),
    // Tasks take the higher rows and bars the lower lines: a wide widget holds 3 tasks or 5 bars,
    // a large one 8 or 12.
    draw: ({ rows }) => <PressingTasks limit={rows} />,
  },
  {
    id: 'calendar-rhythm',
    icon: RiridaPlainCalendar,
    size: 'square',
    title: 'The week ahead',
    about: 'What the next seven days hold',
    leadsTo: 'Calendar',
    draw: ({ isTall }) => <WeekAhead isTall={isTall} />,
  },
  {
    id: 'overdue-focus',
    icon: RiridaAlert,
    size: 'wide',
    title: 'Overdue',
    about: 'What should have been done by now',
    leadsTo: 'MyTasks?due=overdue',
    draw: ({ rows }) => <LateTasks limit={rows} />,
  },
  {
    id: 'trending-tasks',
    icon: RiridaActivity,
    size: 'square',
    title: 'Gaining speed',
    about: 'Most changes and comments this week',
    leadsTo: 'MyTasks',
    draw: ({ rows }) => <BusiestTasks limit={rows} />,
  },
  {
    id: 'calendar-agenda',
    icon: RiridaPlainCalendar,
    size: 'square',
    title: 'What comes next',
    about: 'Meetings and tasks in their order',
    leadsTo: 'Calendar',
    // Sets its own limits instead of taking rows, which would give 8 in a tall room. Agenda reads
    // 12 tasks and 20 meetings, so a higher limit here needs more records there.
    draw: ({ isTall }) => <Agenda limit={isTall ? 9 : 3} />,
  },
  {
    id: 'due-pressure',
    icon: RiridaHourglass,
    size: 'small',
    title: 'Due dates',
    about: 'Open tasks by when they are due',
    draw: () => <DueDates set="duePressureRows" />,
  },
  {
    id: 'space-risk',
    icon: RiridaFolderKanban,
    size: 'wide',
    title: 'Spaces at risk',
    about: 'What is late or due soon, by space',
    draw: ({ lines }) => <SpacesAtRisk limit={lines} />,
  },
  {
    id: 'recent-work',
    icon: RiridaClock,
    size: 'square',
    title: 'Recent work',
    about: 'What changed last',
    leadsTo: 'MyTasks',
    draw: ({ rows }) => <RecentTasks limit={rows} />,
  },
  {
    id: 'list-progress',
    icon: RiridaPlainTasks,
    size: 'wide',
    title: 'Progress of lists',
    about: 'How much of each is done',
    draw: ({ lines }) => <ListProgress limit={lines} />,
  },
  {
    id: 'people-load',
    icon: RiridaPeople,
    size: 'wide',
    title: 'Open work by person',
    about: 'Who has how much to do',
    draw: ({ lines }) => <WorkByPerson limit={lines} />,
  },
  {
    id: 'resources',
    icon: RiridaFolderKanban,
    size: 'small',
    title: 'What there is',
    about: 'Spaces, lists, people and meetings',
    draw: () => <Resources />,
  },
  {
    id: 'priority-map',
    icon: RiridaFlag,
    size: 'small',
    title: 'Priority',
    about: 'Open tasks by how much they matter',
    draw: () => <Priorities />,
  },
  {
    id: 'status-health',
    icon: RiridaBarChart,
    size: 'wide',
    title: 'Status',
    about: 'Where all tasks stand',
    // Adds up every status row, also those beyond the limit of the chart: 4, 3 and 2 give "9
    // tasks".
    count: ({ statusRows }) => ({
      count: statusRows.reduce((sum, { value }) => sum + value, 0),
      one: '{0} task',
      more: '{0} tasks',
    }),
    draw: ({ lines }) => <StatusShares set="statusRows" limit={lines} />,
  },
  {
    id: 'meeting-pulse',
    icon: RiridaPlainMeet,
    size: 'small',
    title: 'Meeting answers',
    about: 'Who comes to the meetings of the next seven days',
    draw: () => <MeetingAnswers />,
  },
  {
    id: 'quiet-work',
    icon: RiridaHourglass,
    size: 'wide',
    title: 'Quiet work',
    about: 'Untouched for 7, 14 and 30 days',
    draw: () => <QuietWork />,
  },
  {
    id: 'unscheduled-map',
    icon: RiridaClock,
    size: 'wide',
    title: 'Without a date',
    about: 'Open tasks that are never due, by space',
    // Shares its component with the wide form of "ownership". The set alone decides which gap is
    // counted.
    draw: ({ lines }) => <GapsBySpace set="unscheduledRows" limit={lines} />,
  },
  {
    id: 'ownership',
    icon: RiridaPeople,
    size: 'small',
    title: 'Without anybody',
    about: 'Open tasks that nobody does, by space',
    own: { title: 'My statuses', about: 'Where your own tasks stand' },
    // With only their own work in view, nobody has tasks without a person to look at, so the
    // widget shows their statuses instead. The words under own describe that second form and must
    // change with it.
    draw: ({ lines }, isWide) =>
      isWide ? <GapsBySpace set="unassignedBySpaceRows" limit={lines} /> : <OwnStatuses limit={lines} />,
  },
  {
    id: 'review-queue',
    icon: RiridaAlert,
    size: 'small',
    title: 'Review and blocked',
    about: 'What waits for somebody',
    // Two lines whatever the room, one for review and one for blocked.
    draw: () => <StatusShares set="reviewBlockedRows" limit={2} />,
  },
  {
    id: 'personal-deadlines',
    icon: RiridaPlainTasks,
    size: 'small',
    title: 'My due dates',
    about: 'Your own open tasks by when they are due',
    leadsTo: 'MyTasks',
    // Drawn like "due-pressure", but from a set that useFigureRows narrows to the person even when
    // the figures are wide.
    draw: () => <DueDates set="personalDueRows" />,
  },
  {
    id: 'completion-pulse',
    icon: RiridaActivity,
    size: 'wide',
    title: 'Last seven days',
    about: 'What was created and completed',
    // The order matters: Pulse draws the bars of a day in this order and the totals above them in
    // reverse, so here "completed" leads the totals.
    draw: () => <Pulse series={['created', 'completed']} />,
  },
  {
    id: 'activity-pulse',
    icon: RiridaActivity,
    size: 'wide',
    title: 'Activity',
    about: 'What was created and changed in seven days',
    // The same days as in "completion-pulse", with changes in place of completions.
    draw: () => <Pulse series={['created', 'updated']} />,
  },
]

/**
 * Small and wide are both two rows high, square and large four, so height alone decides. In a tall
 * room 12 lines of 24 pixels and 8 rows of 36 both come to 288 pixels; in a low one 5 lines take
 * 120 and 3 rows 108.
 */
export const roomOf = (size: DashboardWidgetSize): Room =>
  size === 'small' || size === 'wide' ? { lines: 5, rows: 3, isTall: false } : { lines: 12, rows: 8, isTall: true }
