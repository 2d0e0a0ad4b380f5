import { randomUUID } from 'node:crypto'
import type { WorkCalendar } from '#common/calendar/workTime.ts'
import type { PastChange } from '#common/core/history.ts'
import { isSame } from '#common/core/isSame.ts'
import type { Patch, RecordOf } from '#common/core/records.ts'
import type { ServiceEventKind } from '#common/crm/operations/records.ts'
import {
  captureCalendar,
  hasTargets,
  noServiceGoals,
  REPLY_METRICS,
  type ServiceDeadline,
  type ServiceGoals,
} from '#common/crm/operations/serviceGoals.ts'
import {
  breachesOf,
  nextDeadlineOf,
  nextInstantOf,
  openDeadlinesOf,
  pause,
} from '#common/crm/operations/serviceTime.ts'
import { isTicketOver } from '#common/crm/records/recordLabels.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { job } from '#server/core/jobs/jobs.ts'
import { renewedTooOften } from '#server/crm/operations/errors.ts'
import { settleForAll } from '#server/inbox/shared/settleForAll.ts'

// Whoever changes what is promised for a ticket holds the row of that ticket, so that they come one after the other.

type Commitment = RecordOf<'CrmServiceCommitment'>
type Ticket = RecordOf<'CrmRecord'>

/** Whoever archives and restores a ticket more often gets no more pauses. */
export const MOST_RUNS = 200
/** So many different hours can have held for one promise. */
export const MOST_CALENDARS = 50

/** Time goes on from then, by the hours that were captured last. */
export const resume = ({ runs, calendars }: Pick<Commitment, 'runs' | 'calendars'>, from: string) =>
  runs.length < MOST_RUNS
    ? [...runs, { from, calendar: calendars.length - 1 }]
    : runs.map((run, at) => (at === runs.length - 1 ? { ...run, until: null } : run))

export interface Watched {
  workspace: string
  commitment: string
  at: string
}

/** Looks after a ticket at the instant at which somebody may have to be told. */
export const watchService = job<Watched>('watchService')

export interface Unpromised {
  workspace: string
  record_id: string
  /** When the customer has written. */
  since: string
}

/** Comes after the change in which they have written: a ticket that was opened by that has its promises then. */
export const promiseReply = job<Unpromised>('promiseReply')

/** What was promised last, which may be over. */
export async function findCommitment(c: Pick<Reading, 'asSystem'>, record_id: string): Promise<Commitment | undefined> {
  return (await c.asSystem.list('CrmServiceCommitment', { query: { record_id }, sort: '-episode', limit: 1 }))[0]
}

export interface ServiceOffer extends Pick<Commitment, 'queue_id' | 'goals' | 'is_kept'> {
  calendar: WorkCalendar
}

/** What takes the place of the hours and targets of a queue. */
export interface Agreed {
  goals: Pick<ServiceGoals, 'responseGoalMinutes' | 'resolutionGoalMinutes'>
  calendar: WorkCalendar
}

/** What was agreed for a ticket before: it keeps that. */
export function agreedBefore(last: Commitment | undefined): Agreed | undefined {
  if (!last?.is_kept) return
  const { responseGoalMinutes, resolutionGoalMinutes } = last.goals
  return {
    goals: { responseGoalMinutes, resolutionGoalMinutes },
    calendar: last.calendars.at(-1)!,
  }
}

/** What the queue of a ticket promises at an instant. Of what is `agreed`, it adds who is told and how soon somebody replies. */
export async function readOffer(
  c: Pick<Reading, 'asSystem'>,
  { queue_id }: Ticket,
  at: string,
  agreed?: Agreed,
): Promise<ServiceOffer> {
  const [[queue], [schedule]] = await Promise.all([
    c.asSystem.list('CrmQueue', { query: { id: queue_id } }),
    c.asSystem.list('WorkspaceSchedule', { limit: 1 }),
  ])
  const { serviceCalendar, ...goals }: ServiceGoals = queue?.service_goals ?? noServiceGoals
  return {
    queue_id: queue?.id,
    goals: { ...goals, ...agreed?.goals },
    ...(agreed && { is_kept: true }),
    calendar:
      agreed?.calendar ?? captureCalendar(serviceCalendar, schedule, { timezone: queue?.timezone ?? 'UTC', at }),
  }
}

export const noteEvent = (
  c: Changing,
  { record_id, episode }: Partial<Commitment> & { record_id: string },
  kind: ServiceEventKind,
  more: Partial<RecordOf<'CrmServiceEvent'>> = {},
  /** When that was, if not just now. */
  created?: string | null,
) => c.asSystem.create('CrmServiceEvent', { record_id, episode, kind, ...more }, { created: created ?? undefined })

/** When something is due next, and when somebody has to look after it. */
export const planOf = (commitment: Parameters<typeof nextInstantOf>[0]) => ({
  due_at: nextDeadlineOf(commitment)?.dueAt ?? null,
  next_at: nextInstantOf(commitment),
})

const watch = (c: Changing, commitment: string, at: string) =>
  c.start(watchService, { workspace: c.caller.workspace, commitment, at }, { after: new Date(at) })

/** Whether somebody has resolved, closed or merged a ticket that was open before. */
export const hasEnded = ({ changed: { status } }: Pick<PastChange<'CrmRecord'>, 'changed'>) =>
  isTicketOver(status?.to) && !isTicketOver(status?.from)

/**
 * Promises what the queue of a ticket offers, counted since its customer has asked, or it was opened, opened again or restored: so long they have
 * waited, and may have had an answer. Nothing if it offers nothing, unless that was `agreed`. `last`: what was promised before.
 */
export async function beginCommitment(c: Changing, ticket: Ticket, last?: Commitment, agreed = agreedBefore(last)) {
  const [changes, answers] = await Promise.all([
    c.asSystem.histories('CrmRecord', { query: { id: ticket.id }, limit: 500 }),
    c.asSystem.list('CrmServiceEvent', {
      query: { record_id: ticket.id, kind: 'RESPONSE_RECORDED' },
      sort: 'created_date',
    }),
  ])
  const opened = changes.find(({ changed }) => isTicketOver(changed.status?.from))?.created_date ?? ticket.created_date
  const restored = changes.find(({ changed }) => changed.archived_at?.from)?.created_date
  const closed = changes.find(hasEnded)?.created_date
  // What was asked before it was over last was settled with that.
  const asked = ticket.asked_at && ticket.asked_at > (closed ?? '') ? ticket.asked_at : opened
  const from = restored && restored > opened ? restored : asked
  const { calendar, ...offer } = await readOffer(c, ticket, from, agreed)
  if (!agreed && !hasTargets(offer.goals)) return
  return storeCommitment(c, {
    record_id: ticket.id,
    episode: (last?.episode ?? 0) + 1,
    ...offer,
    calendars: [calendar],
    runs: [{ from, calendar: 0 }],
    told: [],
    responded_at: answers.find(({ created_date }) => created_date >= opened)?.created_date,
    // Whoever has written on the website waits until somebody has answered.
    waiting_since: ticket.inquiry_id && !answers.length ? from : null,
  })
}

/** Keeps what is promised from now on, and looks after it. */
export async function storeCommitment(c: Changing, promised: Parameters<typeof nextInstantOf>[0]) {
  const id = randomUUID()
  const plan = planOf(promised)
  const commitment = await c.asSystem.create('CrmServiceCommitment', { ...promised, id, ...plan })
  if (plan.next_at) await watch(c, id, plan.next_at)
  return commitment
}

/** By this a notice is known that somebody has missed a deadline. The same answer may be due for two reasons. */
export const newsOfBreach = (record_id: string, deadline: ServiceDeadline) =>
  `CrmService ${record_id} ${deadline === 'NEXT_REPLY' ? 'FIRST_RESPONSE' : deadline}`

/** What is still to be done, of all that people were told was late. */
const openNewsOf = (commitment: Commitment) => {
  const open = openDeadlinesOf(commitment).map(deadline => newsOfBreach(commitment.record_id, deadline))
  return commitment.told
    .map(({ metric }) => newsOfBreach(commitment.record_id, metric))
    .filter(news => open.includes(news))
}

/** What seemed to be done and is not after all was settled with that, and is told again. Whoever writes anew waits for something else. */
function toldStill(before: Commitment, after: Commitment) {
  const wasOpen = openDeadlinesOf(before)
  const reopened = openDeadlinesOf(after).filter(deadline => !wasOpen.includes(deadline))
  const isOfEarlier = (metric: ServiceDeadline, told_at: string) =>
    REPLY_METRICS.some(each => each === metric) && told_at < after.waiting_since!
  return after.told.filter(({ metric, told_at }) => !reopened.includes(metric) || isOfEarlier(metric, told_at))
}

/** What was breached by then under the promises until now stays, and what an answer has breached that left late, after the end. */
export async function changeCommitment(
  c: Changing,
  before: Commitment,
  change: Patch<'CrmServiceCommitment'>,
  now: string,
) {
  const breaches = breachesOf({ ...before, responded_at: change.responded_at ?? before.responded_at }, now)
  const patch = Object.assign({}, ...breaches.map(each => each.patch), change) as typeof change
  patch.told = toldStill(before, { ...before, ...patch })
  const plan = planOf({ ...before, ...patch })
  const after = await c.asSystem.update('CrmServiceCommitment', before.id, { ...patch, ...plan })
  const left = openNewsOf(after)
  await settleForAll(
    c,
    openNewsOf(before).filter(news => !left.includes(news)),
  )
  for (const { metric } of breaches) await noteEvent(c, before, 'BREACHED', { metric })
  if (plan.next_at && plan.next_at !== before.next_at) await watch(c, before.id, plan.next_at)
}

/** Promises something else from now on. The time that has passed stays, by the hours that held then. */
export async function rebase(c: Changing, current: Commitment, { calendar, ...offer }: ServiceOffer, now: string) {
  const isCaptured = isSame(current.calendars.at(-1), calendar)
  const calendars = isCaptured ? current.calendars : [...current.calendars, calendar]
  // With the same hours it goes on. What stands still goes on with the new ones later.
  const runs =
    isCaptured || current.runs.at(-1)!.until
      ? current.runs
      : [...pause(current.runs, now), { from: now, calendar: calendars.length - 1 }]
  if (calendars.length > MOST_CALENDARS || runs.length > MOST_RUNS) throw renewedTooOften()
  await changeCommitment(c, current, { ...offer, calendars, runs }, now)
}
