import { normalizeWorkspaceSchedule, WORK_DAY_KEYS } from '#common/calendar/workSchedule.ts'
import type { DayHours, WorkCalendar } from '#common/calendar/workTime.ts'
import { addDays } from '#common/core/days.ts'
import type { RecordOf } from '#common/core/records.ts'
import { isTimeZone } from '#common/core/text/intlFormatterPool.ts'

export const SERVICE_METRICS = ['FIRST_RESPONSE', 'RESOLUTION'] as const
/** What is promised: that somebody answers, and that the matter is settled. */
export type ServiceMetric = (typeof SERVICE_METRICS)[number]

export const REPLY_METRICS = ['NEXT_REPLY', 'HANDOFF'] as const
/** What whoever has written can count on: that somebody replies, or that colleagues hand the ticket on before that. */
export type ReplyMetric = (typeof REPLY_METRICS)[number]

/** All that is due at some time. */
export const SERVICE_DEADLINES = [...SERVICE_METRICS, ...REPLY_METRICS] as const
export type ServiceDeadline = ServiceMetric | ReplyMetric

export const MOST_ESCALATION_STEPS = 6
export const MOST_ESCALATION_PEOPLE = 10
/** 30 days. */
export const MOST_ESCALATION_MINUTES = 43_200
/** More than half a year of working hours. */
export const MOST_GOAL_MINUTES = 99_999
/** A week, day and night. */
export const MOST_REPLY_MINUTES = 10_080

/** Tells people when a deadline is over for so long. */
export interface EscalationStep {
  id: string
  metric: ServiceMetric
  /** As clocks go, also at night. */
  delayMinutes: number
  /** Whoever has the ticket by then, or the people named here. */
  recipient: 'OWNER' | 'EXPLICIT_USERS'
  userEmails: string[]
}

/** The same while somebody types it. */
export type EscalationDraft = Omit<EscalationStep, 'delayMinutes'> & { delayMinutes: number | null }

/** Half an hour after the last step for a resolution. */
export const nextEscalationDelay = (steps: readonly Pick<EscalationDraft, 'metric' | 'delayMinutes'>[]) =>
  Math.min(
    MOST_ESCALATION_MINUTES,
    Math.max(0, ...steps.map(({ metric, delayMinutes }) => (metric === 'RESOLUTION' ? (delayMinutes ?? 0) + 30 : 0))),
  )

/** WORKSPACE: whenever the workspace works. */
export type ServiceCalendar = { mode: 'WORKSPACE' } | WorkCalendar

/** How fast customers are helped, counted in the minutes of a calendar. */
export interface ServiceGoals {
  serviceCalendar: ServiceCalendar
  responseGoalMinutes: number | null
  resolutionGoalMinutes: number | null
  /** Counted since the customer has written. */
  nextReplyMinutes?: number | null
  handoffMinutes?: number | null
  escalationSteps: EscalationStep[]
}

export interface ServiceGoalsDraft extends Omit<ServiceGoals, 'escalationSteps'> {
  escalationSteps: EscalationDraft[]
}

/** Time ever runs by it. */
export function hasHours(calendar: ServiceCalendar) {
  if (calendar.mode !== 'WEEKLY') return true
  const days = [...calendar.weekly, ...calendar.exceptions.flatMap(({ hours }) => hours ?? [])]
  return days.length > 0 && days.every(({ start, end }) => start !== end)
}

/** The goals as a queue keeps them, or nothing while something is missing or wrong. `timezone`: where hours of their own are meant. */
export function serviceQueueGoalsBody(draft: ServiceGoalsDraft, timezone: string): ServiceGoals | undefined {
  const { serviceCalendar, escalationSteps: steps, ...targets } = draft
  if (!hasTargets(draft)) return noServiceGoals
  const escalationSteps = steps.flatMap(({ delayMinutes, ...step }) =>
    delayMinutes === null || (step.recipient === 'EXPLICIT_USERS' && !step.userEmails.length)
      ? []
      : { ...step, delayMinutes },
  )
  if (escalationSteps.length < steps.length || !hasHours(serviceCalendar)) return
  return {
    responseGoalMinutes: targets.responseGoalMinutes,
    resolutionGoalMinutes: targets.resolutionGoalMinutes,
    nextReplyMinutes: targets.nextReplyMinutes,
    handoffMinutes: targets.handoffMinutes,
    escalationSteps,
    serviceCalendar: serviceCalendar.mode === 'WORKSPACE' ? serviceCalendar : { ...serviceCalendar, timezone },
  }
}

export const noServiceGoals: ServiceGoals = {
  serviceCalendar: { mode: 'WORKSPACE' },
  responseGoalMinutes: null,
  resolutionGoalMinutes: null,
  nextReplyMinutes: null,
  handoffMinutes: null,
  escalationSteps: [],
}

const goalFields = {
  FIRST_RESPONSE: 'responseGoalMinutes',
  RESOLUTION: 'resolutionGoalMinutes',
  NEXT_REPLY: 'nextReplyMinutes',
  HANDOFF: 'handoffMinutes',
} as const

export type ServiceTargets = Pick<ServiceGoals, (typeof goalFields)[ServiceDeadline]>

export const goalOf = (goals: ServiceTargets, deadline: ServiceDeadline) => goals[goalFields[deadline]] ?? null

/** Something is promised at all. */
export const hasTargets = (goals: ServiceTargets) => SERVICE_DEADLINES.some(deadline => goalOf(goals, deadline))

export const usualHours: DayHours = { start: '09:00', end: '18:00' }

/**
 * The hours of a calendar as they are at an instant, for what is promised then: later changes of the workspace's hours are not
 * among them. `timezone`: where these count if the workspace has not said it.
 */
export function captureCalendar(
  calendar: ServiceCalendar,
  schedule: Partial<RecordOf<'WorkspaceSchedule'>> | undefined,
  { timezone, at }: { timezone: string; at: string },
): WorkCalendar {
  if (calendar.mode !== 'WORKSPACE') return calendar
  const {
    work_days,
    start_time: start,
    end_time: end,
    holidays,
    ...own
  } = normalizeWorkspaceSchedule(schedule, timezone)
  const first = addDays(at.slice(0, 10), -2) // whatever the time zone
  return {
    version: 1,
    timezone: isTimeZone(own.timezone) ? own.timezone : timezone,
    mode: 'WEEKLY',
    weekly: work_days.map(day => ({ day: WORK_DAY_KEYS.indexOf(day) + 1, start, end })),
    exceptions: holidays.filter(date => date >= first).map(date => ({ date, hours: null })),
  }
}
