import { expect, test } from 'vitest'
import type { Records } from '#common/core/records.ts'
import { captureCalendar, nextEscalationDelay, noServiceGoals } from '#common/crm/operations/serviceGoals.ts'
import {
  clocksOf,
  escalationsOf,
  nextDeadlineOf,
  nextInstantOf,
  replyTargetsOf,
} from '#common/crm/operations/serviceTime.ts'

// Monday to Friday, 09:00 to 18:00
const office = captureCalendar({ mode: 'WORKSPACE' }, undefined, { timezone: 'UTC', at: '2026-03-02T10:00:00.000Z' })
const { escalationSteps } = noServiceGoals
const minutes = (ms: number | null) => ms && ms / 60_000

/** A ticket of a Monday at ten, to be answered within an hour and resolved within nine. */
const ticket: Records['CrmServiceCommitment'] = {
  record_id: 'ticket',
  episode: 1,
  queue_id: 'support',
  goals: { responseGoalMinutes: 60, resolutionGoalMinutes: 540, escalationSteps },
  calendars: [office, { mode: 'ALWAYS', timezone: 'UTC' }],
  runs: [{ from: '2026-03-02T10:00:00.000Z', calendar: 0 }],
  told: [],
}
const at = (day: number, time: string) => `2026-03-0${day}T${time}:00.000Z`

test.for<
  [
    string,
    Partial<typeof ticket>,
    now: string,
    response: [string, number, string?],
    resolution: [string, number, string?],
  ]
>([
  ['runs', {}, at(2, '10:30'), ['RUNNING', 30, at(2, '11:00')], ['RUNNING', 30, at(3, '10:00')]],
  [
    'is answered, and goes on',
    { responded_at: at(2, '10:40') },
    at(3, '09:00'),
    ['SATISFIED', 40],
    ['RUNNING', 480, at(3, '10:00')],
  ],
  ['ends without an answer', { ended_at: at(2, '10:20') }, at(4, '09:00'), ['STOPPED', 20], ['SATISFIED', 20]],
  [
    'rests in the archive',
    { runs: [{ from: at(2, '10:00'), until: at(2, '10:10'), calendar: 0 }] },
    at(4, '09:00'),
    ['PAUSED', 10],
    ['PAUSED', 10],
  ],
  [
    'goes on after that, and by other hours',
    {
      runs: [
        { from: at(2, '10:00'), until: at(2, '10:10'), calendar: 0 },
        { from: at(2, '20:00'), calendar: 1 },
      ],
    },
    at(2, '20:10'),
    ['RUNNING', 20, at(2, '20:50')],
    ['RUNNING', 20, at(3, '04:50')],
  ],
])('a ticket %s', ([, change, now, ...expected]) => {
  const clocks = clocksOf({ ...ticket, ...change }, now)
  expect(clocks.map(({ status, currentElapsedMs, dueAt }) => [status, minutes(currentElapsedMs), dueAt])).toEqual(
    expected.map(([status, elapsed, due]) => [status, elapsed, due]),
  )
  expect(clocks.map(({ breachDetectedAt }) => breachDetectedAt)).toEqual([undefined, undefined])
})

test('a deadline that was not kept stays so, also after a late answer and with other promises', () => {
  const breachesAt = (change: Partial<typeof ticket>) =>
    clocksOf({ ...ticket, ...change }, at(3, '12:00')).map(({ breachDetectedAt }) => breachDetectedAt)
  expect(breachesAt({})).toEqual([at(2, '11:00'), at(3, '10:00')])
  expect(breachesAt({ responded_at: at(2, '11:30'), ended_at: at(3, '10:00') })).toEqual([at(2, '11:00'), undefined])
  const goals = { ...ticket.goals, responseGoalMinutes: null }
  expect(breachesAt({ goals, response_breached_at: at(2, '11:00') })).toEqual([at(2, '11:00'), at(3, '10:00')])
})

test.for<
  [string, Partial<typeof ticket>, reply?: [string | undefined, boolean], handoff?: [string | undefined, boolean]]
>([
  ['counts from the message on', { waiting_since: at(2, '17:30') }, [at(3, '09:30'), true], [at(2, '18:00'), true]],
  ['is late only after its time', { waiting_since: at(3, '11:45') }, [at(3, '12:45'), false], [at(3, '12:15'), false]],
  [
    'leaves out the archive',
    {
      waiting_since: at(2, '10:30'),
      runs: [
        { from: at(2, '10:00'), until: at(2, '10:40'), calendar: 0 },
        { from: at(3, '11:55'), calendar: 0 },
      ],
    },
    [at(3, '12:45'), false],
    [at(3, '12:15'), false],
  ],
  [
    'rests in the archive',
    { waiting_since: at(2, '10:30'), runs: [{ from: at(2, '10:00'), until: at(2, '10:40'), calendar: 0 }] },
    [undefined, false],
    [undefined, false],
  ],
  [
    'is due also while nobody has confirmed that the customer has answered what they were asked',
    {
      waiting_since: at(3, '11:15'),
      paused_request_id: 'asked',
      runs: [{ from: at(2, '10:00'), until: at(2, '10:40'), calendar: 0 }],
    },
    [at(3, '12:15'), false],
    [at(3, '11:45'), true],
  ],
  [
    'counts since it was written in a ticket that is older than the one that it was merged into',
    { waiting_since: at(3, '11:15'), runs: [{ from: at(3, '11:30'), calendar: 0 }] },
    [at(3, '12:15'), false],
    [at(3, '11:45'), true],
  ],
  [
    'needs no handing on any more',
    { waiting_since: at(3, '11:45'), handed_on_at: at(3, '11:50') },
    [at(3, '12:45'), false],
  ],
  ['is over with the ticket', { waiting_since: at(3, '11:45'), ended_at: at(3, '11:50') }],
  ['is there only where somebody has written', {}],
])('a reply %s', ([, change, ...expected]) => {
  const goals = { ...ticket.goals, nextReplyMinutes: 60, handoffMinutes: 30 }
  const targets = replyTargetsOf({ ...ticket, goals, ...change }, at(3, '12:00'))
  expect(targets.map(({ dueAt, isLate }) => [dueAt, isLate])).toEqual(expected)
})

test('whoever has a ticket hears of a reply that is late, which is the next deadline of all', () => {
  const goals = { responseGoalMinutes: null, resolutionGoalMinutes: 540, nextReplyMinutes: 60, escalationSteps }
  const waiting = { ...ticket, goals, waiting_since: at(2, '10:00') }
  expect(nextDeadlineOf(waiting)).toEqual({ deadline: 'NEXT_REPLY', dueAt: at(2, '11:00') })
  expect(escalationsOf(waiting)[0]).toMatchObject({
    scheduledAt: at(2, '11:00'),
    step: { metric: 'NEXT_REPLY', recipient: 'OWNER' },
  })
  expect(nextDeadlineOf({ ...waiting, waiting_since: null })?.deadline).toBe('RESOLUTION')
})

test('hours that never come are no deadline, but something to look after', () => {
  const calendars = [{ ...office, weekly: [] }]
  expect(clocksOf({ ...ticket, calendars }, at(2, '12:00'))[0]).toMatchObject({
    calculationError: true,
    dueAt: undefined,
  })
  expect(nextInstantOf({ ...ticket, calendars })).toBeNull()
})

test('people are told in turn, for as long as the ticket waits', () => {
  const step = { recipient: 'OWNER' as const, userEmails: [], metric: 'RESOLUTION' as const }
  const steps = [
    { ...step, id: 'late', delayMinutes: 90 },
    { ...step, id: 'soon', delayMinutes: 0 },
  ]
  const planned = { ...ticket, goals: { ...ticket.goals, escalationSteps: steps } }
  const idsOf = (change: Partial<typeof ticket> = {}) =>
    escalationsOf({ ...planned, ...change }).map(({ step, scheduledAt }) => [step.id, scheduledAt])
  const rest = [
    ['soon', at(3, '10:00')],
    ['late', at(3, '11:30')],
  ]
  expect(idsOf()).toEqual([['owner-FIRST_RESPONSE', at(2, '11:00')], ...rest])
  expect(idsOf({ responded_at: at(2, '10:30') })).toEqual(rest)
  expect(idsOf({ ended_at: at(2, '10:30') })).toEqual([])
  const told = {
    step_id: 'soon',
    metric: step.metric,
    scheduled_at: at(3, '10:00'),
    told_at: at(3, '10:01'),
    is_told: true,
    is_suppressed: false,
  }
  expect(idsOf({ responded_at: at(2, '10:30'), told: [told] })).toEqual([rest[1]])
  // By other promises the same deadline is a day later.
  const goals = { ...planned.goals, resolutionGoalMinutes: 1080 }
  expect(idsOf({ goals, responded_at: at(2, '10:30'), told: [told] })[0]).toEqual(['soon', at(4, '10:00')])
})

test.for<[delays: (number | null)[], next: number]>([
  [[], 0],
  [[0, 45], 75],
  [[null], 30],
])('after steps for a resolution at %j comes one at %i minutes', ([delays, next]) => {
  const steps = delays.map(delayMinutes => ({ metric: 'RESOLUTION' as const, delayMinutes }))
  expect(nextEscalationDelay([...steps, { metric: 'FIRST_RESPONSE', delayMinutes: 120 }])).toBe(next)
})
