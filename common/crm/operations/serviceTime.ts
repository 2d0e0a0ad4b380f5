import { afterWorkTime, MOST_WORK_DAYS, workTimeBetween } from '#common/calendar/workTime.ts'
import type { Records } from '#common/core/records.ts'
import type { ServiceRun } from '#common/crm/operations/records.ts'
import {
  type EscalationStep,
  goalOf,
  REPLY_METRICS,
  type ReplyMetric,
  SERVICE_DEADLINES,
  SERVICE_METRICS,
  type ServiceDeadline,
  type ServiceMetric,
} from '#common/crm/operations/serviceGoals.ts'
import { addMinutesIso } from '#common/meetings/addMinutesIso.ts'

type Commitment = Records['CrmServiceCommitment']

const MINUTE_MS = 60_000
const DAY_MS = 86_400_000

export type ClockStatus = 'RUNNING' | 'PAUSED' | 'SATISFIED' | 'STOPPED'

/** How one promise goes. */
export interface ServiceClock {
  metric: ServiceMetric
  status: ClockStatus
  goalMs: number | null
  currentElapsedMs: number
  /** Of a running one. */
  dueAt?: string
  satisfiedAt?: string
  breachDetectedAt?: string
  /** Time has passed that could not be counted, or the calendar has too few hours to say when it is due. */
  calculationError: boolean
}

/** An answer ends the first clock alone, and the end of the ticket both. */
const endOf = ({ responded_at, ended_at }: Commitment, metric: ServiceMetric) =>
  (metric === 'FIRST_RESPONSE' && responded_at) || ended_at || undefined

const isReply = (deadline: ServiceDeadline): deadline is ReplyMetric => REPLY_METRICS.some(each => each === deadline)

/**
 * When time ran for a deadline. That of a reply runs since somebody has written: also in a ticket that was merged into this one, and while nobody
 * has confirmed yet that this answers what they were asked.
 */
function runsFor({ runs, waiting_since, paused_request_id }: Commitment, deadline: ServiceDeadline): ServiceRun[] {
  if (!isReply(deadline) || !waiting_since) return runs
  const [first, ...rest] = paused_request_id ? [{ ...runs.at(-1)!, until: null }] : runs
  return [{ ...first!, from: waiting_since }, ...rest]
}

const isPaused = (commitment: Commitment, deadline: ServiceDeadline) => !!runsFor(commitment, deadline).at(-1)?.until

/** Time stands still from then on. */
export const pause = (runs: readonly ServiceRun[], now: string) =>
  runs.map((run, at) => (at === runs.length - 1 && !run.until ? { ...run, until: now } : run))

/** How long a customer has waited, in ms of service time. */
function elapsedUntil({ runs, calendars }: Commitment, end: string) {
  return runs
    .filter(({ from }) => from < end)
    .map(({ from, until, calendar }) => {
      const last = until && until < end ? until : end
      return workTimeBetween(calendars[calendar]!, new Date(from), new Date(last))
    })
    .reduce((all, each) => all + each, 0)
}

/** When a goal is used up, if time goes on. Nothing while it does not, or if the calendar has too few hours. */
function dueAtOf(commitment: Commitment, deadline: ServiceDeadline): string | undefined {
  const { goals, calendars, waiting_since } = commitment
  const goal = goalOf(goals, deadline)
  if (!goal) return
  const since = (isReply(deadline) && waiting_since) || ''
  let left = goal * MINUTE_MS
  for (const { from: begun, until, calendar } of runsFor(commitment, deadline)) {
    if (until && until <= since) continue
    const from = begun > since ? begun : since
    const hours = calendars[calendar]!
    const passed = until ? workTimeBetween(hours, new Date(from), new Date(until)) : Infinity
    if (left <= passed) return afterWorkTime(hours, new Date(from), left)?.toISOString()
    left -= passed
  }
}

/** Whether somebody still has to do something by then. */
function isOpen(commitment: Commitment, deadline: ServiceDeadline) {
  if (!isReply(deadline)) return !endOf(commitment, deadline)
  const { waiting_since, handed_on_at, ended_at } = commitment
  return !!waiting_since && !ended_at && !(deadline === 'HANDOFF' && handed_on_at)
}

/** All by which somebody still has to do something. */
export const openDeadlinesOf = (commitment: Commitment) =>
  SERVICE_DEADLINES.filter(deadline => isOpen(commitment, deadline))

/** The same, unless this promise is over or paused. */
const openDueOf = (commitment: Commitment, deadline: ServiceDeadline) =>
  isOpen(commitment, deadline) && !isPaused(commitment, deadline) ? dueAtOf(commitment, deadline) : undefined

const breachedField = { FIRST_RESPONSE: 'response_breached_at', RESOLUTION: 'resolution_breached_at' } as const

/** The deadline that was not kept, also if nobody has noted it yet. */
function breachOf(commitment: Commitment, metric: ServiceMetric, now: string) {
  const noted = commitment[breachedField[metric]]
  if (noted) return noted
  const [due, end] = [dueAtOf(commitment, metric), endOf(commitment, metric)]
  return due && (end ? due < end : due <= now) ? due : undefined
}

/** The breaches until now, to be kept with it. */
export const breachesOf = (commitment: Commitment, now: string) =>
  SERVICE_METRICS.flatMap(metric => {
    const at = !commitment[breachedField[metric]] && breachOf(commitment, metric, now)
    return at ? { metric, patch: { [breachedField[metric]]: at } } : []
  })

export function clocksOf(commitment: Commitment, now: string): ServiceClock[] {
  return SERVICE_METRICS.map(metric => {
    const { responded_at, ended_at, goals, runs } = commitment
    const end = endOf(commitment, metric)
    const goal = goalOf(goals, metric)
    const satisfiedAt = (metric === 'FIRST_RESPONSE' ? responded_at : ended_at) ?? undefined
    const status = satisfiedAt ? 'SATISFIED' : end ? 'STOPPED' : isPaused(commitment, metric) ? 'PAUSED' : 'RUNNING'
    const dueAt = openDueOf(commitment, metric)
    const isTooLong = runs.some(
      ({ from, until }) => Date.parse(until ?? end ?? now) - Date.parse(from) > (MOST_WORK_DAYS - 2) * DAY_MS,
    )
    return {
      metric,
      status,
      goalMs: goal && goal * MINUTE_MS,
      currentElapsedMs: elapsedUntil(commitment, end ?? now),
      dueAt,
      satisfiedAt,
      breachDetectedAt: breachOf(commitment, metric, now),
      calculationError: isTooLong || (status === 'RUNNING' && !!goal && !dueAt),
    }
  })
}

/** By when whoever has written gets a reply, or the ticket is handed on. `dueAt` is missing while it is paused. */
export interface ReplyTarget {
  metric: ReplyMetric
  dueAt?: string
  isLate: boolean
}

/** What the customer of a ticket waits for. Nothing if nobody has written, or somebody has replied. */
export const replyTargetsOf = (commitment: Commitment, now: string): ReplyTarget[] =>
  REPLY_METRICS.filter(metric => goalOf(commitment.goals, metric) && isOpen(commitment, metric)).map(metric => {
    const dueAt = openDueOf(commitment, metric)
    return { metric, dueAt, isLate: !!dueAt && dueAt <= now }
  })

type PlannedStep = Omit<EscalationStep, 'metric'> & { metric: ServiceDeadline }

/** Where nobody has said who is to be told, it is whoever has the ticket, and at once. */
const stepsFor = ({ goals }: Commitment, metric: ServiceDeadline): PlannedStep[] => {
  const own = goals.escalationSteps.filter(step => step.metric === metric)
  if (own.length) return own
  return [{ id: `owner-${metric}`, metric, delayMinutes: 0, recipient: 'OWNER', userEmails: [] }]
}

export interface PlannedEscalation {
  step: PlannedStep
  scheduledAt: string
}

/** Who is still to be told, and when, unless the ticket is dealt with by then. */
export const escalationsOf = (commitment: Commitment): PlannedEscalation[] =>
  SERVICE_DEADLINES.flatMap(metric => {
    const due = openDueOf(commitment, metric)
    if (!due) return []
    return stepsFor(commitment, metric).flatMap(step => {
      const scheduledAt = addMinutesIso(due, step.delayMinutes)
      // With other promises the deadline may be another one, and is over once more.
      const isTold = commitment.told.some(each => each.step_id === step.id && each.told_at >= scheduledAt)
      return isTold ? [] : { step, scheduledAt }
    })
  }).toSorted((one, other) => one.scheduledAt.localeCompare(other.scheduledAt))

/** What somebody here has to do next, or has missed. */
export const nextDeadlineOf = (commitment: Commitment) =>
  SERVICE_DEADLINES.flatMap(deadline => {
    const dueAt = openDueOf(commitment, deadline)
    return dueAt ? { deadline, dueAt } : []
  }).toSorted((one, other) => one.dueAt.localeCompare(other.dueAt))[0]

/** When something is due next. */
export function nextInstantOf(commitment: Commitment) {
  const breaches = SERVICE_METRICS.flatMap(metric =>
    commitment[breachedField[metric]] ? [] : (openDueOf(commitment, metric) ?? []),
  )
  return [...breaches, ...escalationsOf(commitment).map(({ scheduledAt }) => scheduledAt)].toSorted()[0] ?? null
}
