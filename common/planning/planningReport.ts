import type { CalendarSystem } from '#common/calendar/calendarPeriods.ts'
import type { Day } from '#common/core/days.ts'
import type { PlannedTask } from '#common/planning/plannedTask.ts'
import type { PlanningCycle } from '#common/planning/planningData.ts'
import type { PlanningQuery } from '#common/planning/planningQuery.ts'

/** What a report is about. Of planned work "default" is all that the person may open. */
export interface ReportScope {
  kind: 'default' | 'workspace' | 'team' | 'member' | 'space' | 'list'
  /** Of a team, a space or a list; of a member the address. */
  scope_id?: string
  member_email?: string
  /** Somebody to hold against them. */
  compare_email?: string
}

/** Of whom the work is: those to whom it was given, or those who made it. */
export type WorkRelation = 'assigned' | 'owned'

/** All tasks of a kind together. What nobody can say is null. */
export interface PlanningFigures {
  tasks: number
  open: number
  completed: number
  overdue: number
  points: number
  /** In minutes: of open work, and as much of it as falls into the period. */
  estimate: number
  allocated: number
  /** How many open tasks have an estimate, and so count in these. */
  estimated: number
  seconds: number
  spentSeconds: number
  /** In percent, on average over the open tasks of which somebody has said how far they are. */
  progress: number | null
  expected: number | null
  /** Half of the tasks have more than this, half have less. */
  delay: number | null
  slip: number | null
  errorMinutes: number | null
}

export interface PlanningGroup extends PlanningFigures {
  /** The id or address by which the report is narrowed to these, or "" for what has none. */
  key: string
}

/** A day, or as much of a week or a month as lies in the period. */
export interface PlanningBucket {
  from: Day
  to: Day
  created: number
  completed: number
  /** How many of these came after their day. */
  late: number
  /** What was still open at the end. */
  open: number
  due: number
  seconds: number
}

export interface ScopePart {
  tasks: number
  points: number
  /** The first of them. */
  entries: { id: string; title: string; points: number; before?: number; at?: string }[]
}

/** What a sprint began with, what came and went, and how it ended or stands. */
export interface SprintReport {
  cycle: PlanningCycle | null
  /** From when to when it was counted. */
  from: string
  to: string
  committed: ScopePart
  added: ScopePart
  removed: ScopePart
  completed: ScopePart
  remaining: ScopePart
  changes: ScopePart
  /** What was left at the end of each day (null for days to come), and what would be if every day took the same. */
  days: { day: Day; tasks: number | null; points: number | null; idealTasks: number; idealPoints: number }[]
}

interface Named {
  id: string
  name: string
}

export interface PlanningReport {
  today: Day
  /** As it was answered: with what the person left open filled in. */
  query: PlanningQuery
  /** What the filters offer: what the work in this scope has. */
  choices: {
    spaces: Named[]
    folders: (Named & { space_id: string })[]
    lists: (Named & { space_id: string; folder_id: string })[]
    teams: Named[]
    people: string[]
    types: string[]
    /** The newest first. */
    cycles: PlanningCycle[]
  }
  /** False if the person may not see all the hours: then nothing says how well estimates were. */
  full_time_scope: boolean
  figures: PlanningFigures
  /** How many of the tasks are "overdue", "no_owner" and so on. */
  signals: Record<string, number>
  /** By what `query.group` says, those with the most first. */
  groups: PlanningGroup[]
  /** For the views time, delivery and flow. */
  buckets: PlanningBucket[]
  /** For the view sprint. */
  sprint?: SprintReport
  /** All that fit, of which `rows` are a part. */
  total: number
  rows: PlannedTask[]
}

export interface PlanningReportRequest extends ReportScope {
  relation: WorkRelation
  include_subtasks: boolean
  /** Where the person is: their days count. */
  timeZone: string
  /** Theirs too: whose weeks and months there are. */
  calendar?: CalendarSystem
  query: PlanningQuery
  offset?: number
  /** At most 500. */
  limit?: number
}
