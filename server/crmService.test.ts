/*
 * Tests how tickets and leads in the CRM keep their service deadlines, by calling the program's
 * functions as Ada, Bea or Cem and reading back the stored commitments, events and notices. A
 * typical test configures a queue with goals, opens a ticket in it, acts on it, and compares the
 * newest commitment. Time passes in three ways: the clock is moved, the start of a commitment is
 * moved back, or the waits of the background job that watches deadlines are ended. One door and
 * one database serve all the tests and records stay from one test to the next, so queues have
 * names of their own and lists are mostly filtered by the ids that a test made. Background jobs
 * finish on their own time, so their results are polled.
 */
import { afterEach, expect, test, vi } from 'vitest'
import type { RecordOf } from '#common/core/records.ts'
import { noServiceGoals, type ServiceGoals } from '#common/crm/operations/serviceGoals.ts'
import admin from '#server/admin/feature.ts'
import type { Changing } from '#server/core/feature.ts'
import { systemOf } from '#server/core/reach/callers.ts'
import { setSuspended } from '#server/core/reach/suspension.ts'
import configuration from '#server/crm/configuration/feature.ts'
import customers from '#server/crm/customers/feature.ts'
import conversations from '#server/crm/messaging/conversations/feature.ts'
import mailing from '#server/crm/messaging/mail/feature.ts'
import operations from '#server/crm/operations/feature.ts'
import { promiseAnswer } from '#server/crm/operations/shared/promiseAnswer.ts'
import { answerLeft, awaitReply } from '#server/crm/operations/shared/replies.ts'
import records from '#server/crm/records/feature.ts'
import page from '#server/crm/records/page/feature.ts'
import distribution from '#server/crm/sales/distribution/feature.ts'
import playbooks from '#server/crm/sales/playbooks/feature.ts'
import work from '#server/crm/work/feature.ts'
import roles from '#server/roles/feature.ts'
import workspaces from '#server/workspaces/feature.ts'
import { openTestDoor } from '#tests/door.ts'
import { seedPerson } from '#tests/people.ts'

const { call, database, door, endWaits, findStarted } = await openTestDoor([
  configuration,
  customers,
  conversations,
  mailing,
  operations,
  records,
  distribution,
  playbooks,
  page,
  work,
  admin,
  roles,
  workspaces,
])
// Ada owns the workspace. Bea and Cem help customers.
const mail = (name: string) => `${name}@example.com`
await seedPerson(database, 'cem')
await door.change({ account: 'ada', email: mail('ada') }, async c => {
  const inside = c.systemIn('workspace')
  // Bea's membership exists already and needs just the permission, whereas Cem has none yet and
  // gets a whole one below.
  await inside.update('WorkspaceMembership', 'member-bea', { permissions: ['crm.access'] })
  await inside.create('WorkspaceMembership', {
    user_id: 'cem',
    user_email: mail('cem'),
    role_id: 'workspace-user',
    status: 'active',
    permissions: ['crm.access'],
  })
  // Linden belongs to Ada, so the phonebook notices expected further down come from customers that
  // the leaving people have saved themselves.
  const customer = { kind: 'COMPANY' as const, contact_points: [], contact_keys: [], owner_email: mail('ada') }
  await inside.create('CrmCustomer', { ...customer, id: 'linden', name: 'Linden' })
})

/**
 * Gives the data of a successful answer, or the plain string of a refusal such as '409
 * CRM_TICKET_OVER'. A refusal is returned and not thrown, so a test has to notice it by comparing
 * the answer or by what it reads afterwards.
 */
async function ask(person: string, name: string, input: object) {
  const answer = await call(person, `POST /functions/${name}`, input)
  return typeof answer === 'string' ? answer : answer.data
}
const always = { mode: 'ALWAYS', timezone: 'UTC' } as const
/**
 * Goals that a test doesn't name are taken from noServiceGoals. To change a queue, pass its id in
 * the third argument; the goals are then sent as a whole again, so repeat those that should stay.
 */
const configure = (name: string, goals: Partial<ServiceGoals>, more: object = {}) =>
  ask('ada', 'configureQueue', { name, timezone: 'UTC', service_goals: { ...noServiceGoals, ...goals }, ...more })
/**
 * Bea opens these tickets, which is why the tests expect her to be the one who hears first of
 * their deadlines.
 */
const open = (queue_id: string, title = 'It leaks') =>
  ask('bea', 'saveRecord', { kind: 'TICKET', title, customer_id: 'linden', queue_id })
/**
 * The last argument carries what some actions need besides, such as the reviewHash for ENROLL and
 * REBASE.
 */
const decide = (person: string, record_id: string, action: string, more: object = {}) =>
  ask(person, 'serviceAction', { record_id, action, evidence: 'By phone', ...more })

/**
 * Reads as a given person through the ordinary filter, so the result also shows what that person
 * may see: for Cem it is empty as long as the ticket is Bea's. The oldest comes first, and the
 * next helper relies on this order.
 */
async function read<K extends 'CrmServiceCommitment' | 'CrmServiceEvent'>(kind: K, record_id: string, person = 'bea') {
  const query = { query: { record_id }, sort: 'created_date' }
  return (await call(person, `POST /entities/${kind}/filter`, query)) as RecordOf<K>[]
}
/**
 * The commitment of the newest episode. The exclamation mark satisfies the type and checks
 * nothing: without a commitment this gives undefined, so tests that expect none compare the whole
 * list with an empty one.
 */
const last = async (record_id: string) => (await read('CrmServiceCommitment', record_id)).at(-1)!
const eventsOf = async (record_id: string) => (await read('CrmServiceEvent', record_id)).map(({ kind }) => kind)

/** Does the rest of a test later. */
const goOnIn = (minutes: number) => vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + minutes * 60_000 })
// Just Date is faked, so real timers go on and polling still works. Without this reset, the moved
// clock would reach into the next test.
afterEach(() => void vi.useRealTimers())

/** As if the ticket had been opened so many minutes ago. */
async function wait(record_id: string, minutes: number) {
  await door.change({ account: 'ada', email: mail('ada') }, async c => {
    const { id, runs } = await last(record_id)
    // Moves back the start of the first run and leaves later runs alone. Two calls add up: 15 and
    // then 40 minutes make the ticket 55 minutes older. Nothing but the runs is written here, so a
    // test follows with a step that has the deadlines looked at again. The created_date of the
    // ticket stays as it was.
    const from = new Date(Date.parse(runs[0]!.from) - minutes * 60_000).toISOString()
    await c
      .systemIn('workspace')
      .update('CrmServiceCommitment', id, { runs: [{ ...runs[0]!, from }, ...runs.slice(1)] })
  })
}

test('a ticket gets the targets of its queue, is answered, rests in the archive, and begins anew when it is opened again', async () => {
  const queue = await configure('Support', { serviceCalendar: always, responseGoalMinutes: 60 })
  const { id } = await open(queue.id)
  expect(await last(id)).toMatchObject({ episode: 1, goals: { responseGoalMinutes: 60 }, calendars: [always] })

  await decide('bea', id, 'RECORD_RESPONSE')
  const answered = (await last(id)).responded_at
  // A second answer leaves the time of the first one untouched, though it is recorded as an event
  // of its own. With the one goal met, no further deadline is left and next_at is null.
  await decide('bea', id, 'RECORD_RESPONSE')
  expect(await last(id)).toMatchObject({ responded_at: answered, next_at: null })

  await ask('bea', 'archiveRecord', { record_id: id, archived: true })
  // The archive closes the run that was open. Coming back adds a second run, so the time between
  // the two doesn't count.
  expect((await last(id)).runs).toMatchObject([{ until: expect.any(String) }])
  expect(await decide('bea', id, 'RECORD_RESPONSE')).toBe('409 CRM_RECORD_ARCHIVED')
  await ask('bea', 'archiveRecord', { record_id: id, archived: false })
  expect((await last(id)).runs).toHaveLength(2)

  await ask('bea', 'saveRecord', { record_id: id, status: 'RESOLVED' })
  // Going from RESOLVED to CLOSED doesn't end the episode twice: the list of events below has a
  // single ENDED.
  await ask('bea', 'saveRecord', { record_id: id, status: 'CLOSED' })
  expect(await decide('bea', id, 'RECORD_RESPONSE')).toBe('409 CRM_TICKET_OVER')
  const { ended_at } = await last(id)
  // Eleven minutes are enough for the opening to count as a new episode. The last test opens its
  // ticket again at once, and there the old commitment goes on.
  goOnIn(11)
  await ask('bea', 'saveRecord', { record_id: id, status: 'OPEN' })
  const [first, second] = await read('CrmServiceCommitment', id)
  expect(first).toMatchObject({ episode: 1, ended_at, responded_at: answered })
  // The new episode starts at the moment of opening again, not at the creation of the ticket, and
  // the old answer doesn't count for it.
  const { updated_date } = await call('bea', `GET /entities/CrmRecord/${id}`)
  expect(second).toMatchObject({ episode: 2, runs: [{ from: updated_date, calendar: 0 }] })
  expect(second).not.toHaveProperty('responded_at')
  expect(await eventsOf(id)).toEqual([
    'STARTED',
    'RESPONSE_RECORDED',
    'RESPONSE_RECORDED',
    'PAUSED',
    'RESUMED',
    'ENDED',
    'STARTED',
  ])
  // Cem may use the CRM but not this ticket. He gets an empty list and a 404, as if there were no
  // such ticket.
  expect(await read('CrmServiceEvent', id, 'cem')).toEqual([])
  expect(await decide('cem', id, 'RECORD_RESPONSE')).toBe('404 NOT_FOUND')
})

test('a ticket from before gets the targets that somebody has reviewed, and keeps its deadlines until they are renewed', async () => {
  const queue = await configure('Later', {})
  const { id } = await open(queue.id)
  expect(await read('CrmServiceCommitment', id)).toEqual([])
  // This answer comes before there is any commitment. It must not be lost, and the enrolment below
  // is expected to carry it over.
  await decide('bea', id, 'RECORD_RESPONSE')
  // Each call asks for a fresh preview. Its hash stands for what was reviewed, so a hash from
  // before the goals changed is refused just like a missing one.
  const review = async () => (await ask('bea', 'servicePreview', { record_id: id })).reviewHash
  const early = await review()
  expect(await decide('bea', id, 'ENROLL', { reviewHash: early })).toBe('409 CRM_NO_SERVICE_GOALS')
  await configure('Later', { serviceCalendar: always, resolutionGoalMinutes: 90 }, { id: queue.id })
  expect(await decide('bea', id, 'ENROLL', { reviewHash: early })).toBe('409 CRM_SERVICE_CHANGED')
  expect(await decide('bea', id, 'ENROLL')).toBe('409 CRM_SERVICE_CHANGED')
  await decide('bea', id, 'ENROLL', { reviewHash: await review() })
  // The customer has waited since then, and has had an answer.
  const { created_date } = await call('bea', `GET /entities/CrmRecord/${id}`)
  expect(await last(id)).toMatchObject({ runs: [{ from: created_date }], responded_at: expect.any(String) })

  // The goal is 90 minutes, so after 100 the ticket is 10 minutes late.
  await wait(id, 100)
  const other = await configure('Other', { resolutionGoalMinutes: 300, serviceCalendar: always })
  await ask('bea', 'saveRecord', { record_id: id, queue_id: other.id })
  // Moving the ticket to another queue changes neither its goals nor the queue of its commitment.
  // Those change when somebody renews them with REBASE.
  expect(await last(id)).toMatchObject({ queue_id: queue.id, goals: { resolutionGoalMinutes: 90 } })
  await decide('bea', id, 'REBASE', { reviewHash: await review() })
  const rebased = await last(id)
  // The breach belongs to the old target of 90 minutes and stays on record, although the new
  // target of 300 isn't over yet.
  expect(rebased).toMatchObject({ queue_id: other.id, resolution_breached_at: expect.any(String) })
  // The run starts 100 minutes before created_date, because wait moved it. 300 minutes from there
  // end 200 minutes after created_date.
  expect(Date.parse(rebased.next_at!) - Date.parse(created_date)).toBe(200 * 60_000)
})

test('whoever has written on the website waits for a reply, and the queue of colleagues begins with what is due next', async () => {
  const queue = await configure('Replies', { serviceCalendar: always, nextReplyMinutes: 60, handoffMinutes: 20 })
  const slow = await configure('Slow', { serviceCalendar: always, resolutionGoalMinutes: 600 })
  const { id: inbox } = await configure('Unsorted', {})
  // Opened in the opposite order to the one expected below, so that the order of creation can't
  // pass for the order of deadlines.
  const [undated, later] = [await open(inbox, 'No deadline'), await open(slow.id, 'Later')]
  const written = await open(inbox, 'Written')
  // Marks the ticket as a message from the website before it enters a queue with targets, so that
  // its commitment starts with a customer who is waiting.
  await door.change({ account: 'ada', email: mail('ada') }, c =>
    c.systemIn('workspace').update('CrmRecord', written.id, { inquiry_id: 'message' }),
  )
  await ask('bea', 'saveRecord', { record_id: written.id, queue_id: queue.id })
  const waits = () => last(written.id)
  expect(await waits()).toMatchObject({ waiting_since: written.created_date })

  // The expected order: due in 20 minutes, due in 600, and last the one without a deadline.
  const own = [written.id, later.id, undated.id]
  const queued = async (person: string, more = {}) => {
    const ids: string[] = []
    // Follows the cursor page by page until hasMore is false. Pages of two make the three tickets
    // spread over more than one page, so a ticket that is skipped or repeated between pages would
    // show.
    let after: string | null = null
    do {
      const page: { rows: { id: string }[]; next: string | null; hasMore: boolean } = await ask(
        person,
        'getAgentQueue',
        {
          after,
          limit: 2,
          ...more,
        },
      )
      ids.push(...page.rows.map(({ id }) => id))
      after = page.hasMore ? page.next : null
    } while (after)
    return ids
  }
  const all = await queued('bea')
  // Tickets of earlier tests stand in the same queue, so just the order among these three is
  // compared.
  expect(all.filter(id => own.includes(id))).toEqual(own)
  expect(new Set(all).size).toBe(all.length)
  expect(await queued('cem')).toEqual([])
  expect((await queued('bea', { isMine: true })).slice(0, 1)).toEqual([written.id])
  expect(await queued('ada', { isMine: true })).toEqual([])

  const first = (await waits()).due_at!
  // Two targets run at once, 20 minutes for the handoff and 60 for the reply, and due_at is the
  // nearer one.
  expect(Date.parse(first) - Date.parse(written.created_date)).toBe(20 * 60_000)
  await ask('bea', 'assignRecord', { record_id: written.id, owner_email: mail('cem') })
  // Assigning the ticket meets the handoff. What remains is the reply at 60 minutes, 40 later than
  // the first deadline. It is read as Cem, who has the ticket now.
  expect(Date.parse((await read('CrmServiceCommitment', written.id, 'cem'))[0]!.due_at!) - Date.parse(first)).toBe(
    40 * 60_000,
  )
  await decide('cem', written.id, 'RECORD_RESPONSE')
  expect(await read('CrmServiceCommitment', written.id, 'cem')).toMatchObject([{ waiting_since: null, due_at: null }])
})

test('whoever renews targets too often hears how the ticket begins anew', async () => {
  const queue = await configure('Often', { serviceCalendar: always, resolutionGoalMinutes: 90 })
  const { id } = await open(queue.id)
  const commitment = await last(id)
  // Writes 200 runs straight into the commitment, instead of renewing it that many times.
  await door.change({ account: 'ada', email: mail('ada') }, c =>
    c
      .systemIn('workspace')
      .update('CrmServiceCommitment', commitment.id, { runs: Array.from({ length: 200 }, () => commitment.runs[0]!) }),
  )
  // Takes a new hash each time, so that the refusal below can't come from an outdated review.
  const renew = async () =>
    decide('bea', id, 'REBASE', { reviewHash: (await ask('bea', 'servicePreview', { record_id: id })).reviewHash })
  expect(await renew()).toMatchObject({ kind: 'REBASED' }) // with the same hours
  // Another time zone makes another calendar. With so many runs stored, a renewal that changes the
  // hours is refused, while the one with the same hours went through.
  await configure(
    'Often',
    { serviceCalendar: { mode: 'ALWAYS', timezone: 'Asia/Tehran' }, resolutionGoalMinutes: 90 },
    { id: queue.id },
  )
  expect(await renew()).toBe('409 CRM_SERVICE_RENEWED')
})

test('a ticket that was sorted into a queue with targets gets these, from the time at which it came', async () => {
  const [inbox, support] = [await configure('Inbox', {}), await configure('Sorted', { responseGoalMinutes: 60 })]
  const { id, created_date } = await open(inbox.id)
  // Working on a ticket in a queue without goals doesn't start a commitment; the move to the other
  // queue does, without any review.
  await ask('bea', 'saveRecord', { record_id: id, status: 'IN_PROGRESS' })
  expect(await read('CrmServiceCommitment', id)).toEqual([])
  await ask('bea', 'saveRecord', { record_id: id, queue_id: support.id })
  expect(await last(id)).toMatchObject({ queue_id: support.id, runs: [{ from: created_date }] })

  // Nobody waited while it lay in the archive.
  const other = await open(inbox.id)
  await ask('bea', 'archiveRecord', { record_id: other.id, archived: true })
  // The answer to the restoring call carries the time of the return, and the commitment has to
  // start there instead of at the creation.
  const { updated_date } = await ask('bea', 'archiveRecord', { record_id: other.id, archived: false })
  await ask('bea', 'saveRecord', { record_id: other.id, queue_id: support.id })
  expect(await last(other.id)).toMatchObject({ runs: [{ from: updated_date }] })
})

test('whoever has the ticket hears of a deadline that is over, then those whom the queue names, if they may read it', async () => {
  // Due 30 minutes after the resolution deadline, so 50 minutes after the start with the goal of
  // 20 below.
  const step = { metric: 'RESOLUTION', delayMinutes: 30, recipient: 'EXPLICIT_USERS' } as const
  const queue = await configure('Urgent', {
    serviceCalendar: always,
    responseGoalMinutes: 10,
    resolutionGoalMinutes: 20,
    escalationSteps: [{ ...step, id: 'boss', userEmails: [mail('ada'), mail('cem')] }],
  })
  const [{ id }, { id: solved }] = [await open(queue.id), await open(queue.id, 'Solved in time')]
  // Makes the ticket older by so many minutes and then has its deadlines checked.
  const pass = async (minutes: number) => {
    await wait(id, minutes)
    // Somebody touches it, and so it is looked at when something is due by now.
    await ask('bea', 'archiveRecord', { record_id: id, archived: true })
    await ask('bea', 'archiveRecord', { record_id: id, archived: false })
  }
  // Lists who gets a breach notice about one ticket, taken from the jobs that were started, one
  // entry for each recipient of a job.
  const told = async (ticket: string) =>
    ((await findStarted('notify')) as { to: string[]; quoted: { id: string }; type: string }[])
      .filter(({ type, quoted }) => type === 'CRM_SERVICE_BREACHED' && quoted.id === ticket)
      .flatMap(({ to }) => to)
  // After 15 minutes the answer is late (10), but the resolution isn't (20).
  await pass(15)
  await expect.poll(() => told(id)).toEqual(['bea'])
  const figures = await ask('bea', 'getMyCrmFigures', { today: '2026-02-01' })
  expect(figures.lateAnswers).toBe(1)
  expect(figures.deadlines[0].record_id).toBe(id)
  // Now 55 minutes in all, which is past the 50 at which the named colleagues hear of it. Cem is
  // named too but may not read the ticket, so just Ada is added, and the step is marked as
  // suppressed.
  await pass(40)
  await expect.poll(async () => (await told(id)).toSorted()).toEqual(['ada', 'bea'])
  expect(await last(id)).toMatchObject({
    response_breached_at: expect.any(String),
    resolution_breached_at: expect.any(String),
    told: [{ is_suppressed: false }, { step_id: 'boss', is_told: true, is_suppressed: true }],
    next_at: null,
  })
  // The group of an inbox item ends with its metric, so each pair says whose item is settled and
  // for which deadline.
  const listSettled = async () =>
    ((await findStarted('settleInboxItems')) as { account: string; group: string }[]).flatMap(({ account, group }) =>
      group.includes(id) ? [[account, group.split(' ').at(-1)]] : [],
    )
  await decide('bea', id, 'RECORD_RESPONSE')
  // Ada's item is about the resolution, so it stays until the ticket is resolved.
  expect(await listSettled()).toEqual([['bea', 'FIRST_RESPONSE']])
  await ask('bea', 'saveRecord', { record_id: id, status: 'RESOLVED' })
  expect(await listSettled()).toContainEqual(['ada', 'RESOLUTION'])

  await ask('bea', 'saveRecord', { record_id: solved, status: 'RESOLVED' })
  await endWaits('watchService')
  // Waits until no watch is left. Looking for notices any earlier would prove little, since a late
  // one could still come.
  await expect.poll(() => findStarted('watchService')).toEqual([])
  expect(await told(solved)).toEqual([])
})

// Both ways of putting a ticket aside run through the same steps, each with its call, its change
// and the change that takes it back.
test.each([
  ['archived', 'archiveRecord', { archived: true }, { archived: false }],
  ['resolved', 'saveRecord', { status: 'RESOLVED' }, { status: 'OPEN' }],
])('nobody need look at what is late once it is %s, and hears of it again if that is taken back', async (...how) => {
  const [name, way, done, undone] = how
  const queue = await configure(name, { serviceCalendar: always, responseGoalMinutes: 10 })
  const { id } = await open(queue.id)
  // The ten minutes don't pass here. Ending the wait lets the watch act at once, and the poll
  // gives it time to finish.
  await endWaits('watchService')
  await expect.poll(() => last(id)).toMatchObject({ told: [{ is_told: true }] })
  await ask('bea', way, { record_id: id, ...done })
  expect(await findStarted('settleInboxItems')).toContainEqual(
    expect.objectContaining({ account: 'bea', group: `CrmService ${id} FIRST_RESPONSE` }),
  )
  expect(await last(id)).toMatchObject({ next_at: null })
  await ask('bea', way, { record_id: id, ...undone })
  // The list of those told is emptied and a deadline is set again. Without that, the second notice
  // would be held to have been sent already.
  expect(await last(id)).toMatchObject({ told: [], next_at: expect.any(String) })
  await endWaits('watchService')
  await expect.poll(() => last(id)).toMatchObject({ told: [{ is_told: true }] })
})

test('whoever has a ticket hears of its deadline if none of those may read it whom the queue names', async () => {
  const boss = { id: 'boss', metric: 'RESOLUTION', delayMinutes: 0, recipient: 'EXPLICIT_USERS' } as const
  const queue = await configure('Closed', {
    serviceCalendar: always,
    resolutionGoalMinutes: 10,
    escalationSteps: [{ ...boss, userEmails: [mail('cem')] }],
  })
  const { id } = await open(queue.id)
  // Cem is the sole person named and may not read Bea's ticket, so the step counts as told and as
  // suppressed at once.
  await endWaits('watchService')
  await expect.poll(() => last(id)).toMatchObject({ told: [{ is_told: true, is_suppressed: true }] })
})

test('of somebody who has left, the team hears of deadlines, then those who manage the workspace, and these hand the work on', async () => {
  const queue = await configure('Left', { serviceCalendar: always, responseGoalMinutes: 10 })
  await seedPerson(database, 'dan')
  await door.change({ account: 'ada', email: mail('ada') }, async c => {
    const inside = c.systemIn('workspace')
    const membership = { role_id: 'workspace-user', status: 'active' as const, permissions: ['crm.access'] }
    await inside.create('WorkspaceMembership', { ...membership, id: 'dan', user_id: 'dan', user_email: mail('dan') })
    await inside.create('Team', { id: 'helpers', name: 'Helpers', member_emails: [mail('dan'), mail('cem')] })
  })
  const make = () =>
    ask('dan', 'saveRecord', { kind: 'TICKET', title: 'It leaks', customer_id: 'linden', queue_id: queue.id })
  // One ticket stays with Dan alone, and the other also gets a team that has Cem in it. They show
  // the two ways a notice can go once Dan has left.
  const [own, shared] = [await make(), await make()]
  await ask('dan', 'assignRecord', { record_id: shared.id, owner_email: mail('dan'), team_id: 'helpers' })
  // A lead and a customer join the tickets, so that Dan leaves something behind in each of the
  // three sections expected below.
  await ask('dan', 'saveRecord', { kind: 'LEAD', title: 'Wants pots', customer_id: 'linden' })
  await ask('dan', 'saveCustomer', { kind: 'PERSON', name: 'Dina' })
  await ask('ada', 'manageMembership', { workspace_id: 'workspace', membership_id: 'dan', action: 'remove' })
  // Finds notices by their type or by the id of the record they quote, so one helper serves both
  // kinds of question.
  const notices = async (wanted: string) =>
    ((await findStarted('notify')) as { to: string[]; quoted?: { id: string }; type: string; url: string }[]).filter(
      ({ type, quoted }) => type === wanted || quoted?.id === wanted,
    )
  const left = (await notices('CRM_RECORDS_LEFT')).map(({ to, url }) => [...to, url].join(' '))
  // Sorted on both sides, because the order in which the three notices start doesn't matter.
  expect(left.toSorted()).toEqual(
    ['leads', 'phonebook', 'tickets'].map(section => `ada /CRM?section=${section}&owner=dan%40example.com`),
  )
  await endWaits('watchService')
  // Without a team the notice goes to Ada, who manages the workspace. The shared ticket reaches
  // Cem through the team.
  await expect.poll(async () => (await notices(own.id)).map(({ to }) => to)).toEqual([['ada']])
  await expect.poll(async () => (await notices(shared.id)).map(({ to }) => to)).toContainEqual(['cem'])
})

test('whoever limits somebody to email learns once what these had to do for customers', async () => {
  await seedPerson(database, 'eda')
  const membership = { role_id: 'workspace-user', status: 'active' as const, permissions: ['crm.access'] }
  await door.change({ account: 'ada', email: mail('ada') }, c =>
    c.systemIn('workspace').create('WorkspaceMembership', {
      ...membership,
      id: 'eda',
      user_id: 'eda',
      user_email: mail('eda'),
    }),
  )
  await ask('eda', 'saveCustomer', { kind: 'PERSON', name: 'Elif' })
  const { id: handed } = await ask('eda', 'saveCustomer', { kind: 'PERSON', name: 'Emre' })
  const limit = { access_mode: 'EMAIL_ONLY', expected_access_mode: 'FULL' }
  await ask('ada', 'setMembershipAccess', { workspace_id: 'workspace', membership_id: 'eda', ...limit })
  const change = { workspace_id: 'workspace', membership_id: 'eda', action: 'change_role', role_id: 'workspace-guest' }
  // Emre goes to Ada between the two limits, so what Eda still has differs the second time. Even
  // so, the change of role must not bring a second notice.
  await door.change({ account: 'ada', email: mail('ada') }, c =>
    c.systemIn('workspace').update('CrmCustomer', handed, { owner_email: mail('ada') }),
  )
  await ask('ada', 'manageMembership', change)
  const told = ((await findStarted('notify')) as { to: string[]; url: string }[]).filter(({ url }) =>
    url.endsWith('eda%40example.com'),
  )
  // Comparing with a list of one also checks the length, so a second notice about Eda would fail
  // here.
  expect(told).toMatchObject([{ to: ['ada'], url: '/CRM?section=phonebook&owner=eda%40example.com' }])
})

test('a new lead is promised an answer, which it has once it is not new any more; whoever has it hears if that is late', async () => {
  const makeLead = (title: string) => ask('bea', 'saveRecord', { kind: 'LEAD', title, customer_id: 'linden' })
  const [answered, late] = [await makeLead('Wants plants'), await makeLead('Wants pots')]
  const promised = { minutes: 60, serviceCalendar: always, timezone: 'UTC' }
  // Promises both leads an answer within 60 minutes. It runs twice below, and the second time must
  // not add another commitment.
  const promise = () =>
    door.change({ account: 'ada', email: mail('ada') }, async c => {
      for (const lead of [answered, late]) await promiseAnswer(c.as(systemOf('workspace')), lead, promised)
    })
  await promise()
  await promise()
  expect(await read('CrmServiceCommitment', late.id)).toHaveLength(1)
  expect(Date.parse((await last(late.id)).due_at!) - Date.parse(late.created_date)).toBe(60 * 60_000)
  // The queue of colleagues leaves leads out, although the lead has a deadline and appears among
  // Bea's own figures. The high limit is there to get the whole queue on one page.
  expect((await ask('bea', 'getAgentQueue', { limit: 200 })).rows).not.toContainEqual(
    expect.objectContaining({ id: late.id }),
  )

  const { deadlines } = await ask('bea', 'getMyCrmFigures', { today: '2026-02-01' })
  expect(deadlines).toContainEqual(expect.objectContaining({ record_id: late.id }))

  await ask('bea', 'archiveRecord', { record_id: answered.id, archived: true })
  expect(await last(answered.id)).toMatchObject({ due_at: null })
  await ask('bea', 'archiveRecord', { record_id: answered.id, archived: false })
  // Read after the return from the archive, since this is the deadline that has to survive the
  // wrong click.
  const { due_at } = await last(answered.id)
  await ask('bea', 'saveRecord', { record_id: answered.id, status: 'CONTACTED' })
  await ask('bea', 'saveRecord', { record_id: answered.id, status: 'NEW' }) // a wrong click
  expect(await last(answered.id)).toMatchObject({ due_at, responded_at: null, ended_at: null })
  await ask('bea', 'saveRecord', { record_id: answered.id, status: 'CONTACTED' })
  const { responded_at, ended_at, next_at } = await last(answered.id)
  // For a lead the answer is also the end: both times are the same, and no deadline remains.
  expect([responded_at, next_at]).toEqual([ended_at, null])

  await endWaits('watchService')
  await expect.poll(() => last(late.id)).toMatchObject({ told: [{ is_told: true }] })
  const notices = (await findStarted('notify')) as { to: string[]; quoted?: { id: string }; url: string }[]
  expect(notices.filter(({ quoted }) => quoted?.id === late.id)).toMatchObject([
    { to: ['bea'], url: `/CRM?section=leads&record=${late.id}` },
  ])
})

test('a deadline that ends while the workspace is suspended is told when it is open again', async () => {
  const queue = await configure('Silent', { serviceCalendar: always, resolutionGoalMinutes: 10 })
  const { id } = await open(queue.id)
  await setSuspended(database, 'workspace', true)
  await endWaits('watchService')
  // While the workspace is suspended, the watch is put off to a later time instead of being
  // dropped. The query counts every waiting watch in the database, so one that an earlier test
  // left behind would be counted too.
  await expect
    .poll(() => database.query(`select from job where name = 'watchService' and due > now() and not begun`))
    .toHaveLength(1)
  await setSuspended(database, 'workspace', false)
  await endWaits('watchService')
  await expect.poll(() => last(id)).toMatchObject({ told: [{ is_told: true }] })
})

/**
 * Lacks the weekly hours, which each case below adds. The day itself is in order, so each case has
 * a single thing wrong with it.
 */
const wrongHours = { version: 1, mode: 'WEEKLY', timezone: 'UTC', exceptions: [] }
const day = { day: 1, start: '09:00', end: '17:00' }
test.for<[string, object]>([
  [
    'steps without colleagues',
    {
      escalationSteps: [
        { id: 'one', metric: 'RESOLUTION', delayMinutes: 0, recipient: 'EXPLICIT_USERS', userEmails: [] },
      ],
    },
  ],
  ['day that stands there twice', { serviceCalendar: { ...wrongHours, weekly: [day, day] } }],
  ['unknown zone', { serviceCalendar: { ...wrongHours, weekly: [day], timezone: 'Mars/Crater' } }],
  ['week without hours', { serviceCalendar: { ...wrongHours, weekly: [] } }],
  ['target beyond all measure', { responseGoalMinutes: 1e9 }],
])('a queue takes no %s', async ([, wrong]) => {
  expect(await configure('Wrong', wrong)).toBe('400 WRONG_INPUT')
})

test.each([
  ['takes the CRM from a role', 'fay', 'saveRole', { permissions: {} }],
  ['makes a role one for guests', 'gus', 'saveRole', { permissions: {}, preset: 'guest' }],
  ['deletes a role', 'hal', 'deleteRole', {}],
])('whoever %s learns whose customers nobody looks after then', async (_, name, end, changed) => {
  await seedPerson(database, name)
  const role = { name, preset: 'custom', color: '#112233', permissions: { 'crm.access': true }, is_default: false }
  const { id: role_id } = await ask('ada', 'saveRole', role)
  await door.change({ account: 'ada', email: mail('ada') }, c => {
    const membership = { role_id, status: 'active', user_id: name, user_email: mail(name) } as const
    return c.systemIn('workspace').create('WorkspaceMembership', membership)
  })
  await ask(name, 'saveCustomer', { kind: 'PERSON', name: 'Dora' })
  // Saving sends the whole role again with the changed fields on top, so empty permissions replace
  // the old ones. Deleting takes nothing but the id.
  await ask('ada', end, end === 'deleteRole' ? { role_id } : { ...role, ...changed, role_id })
  expect(await findStarted('notify')).toContainEqual(
    expect.objectContaining({ to: ['ada'], url: `/CRM?section=phonebook&owner=${name}%40example.com` }),
  )
})

test('what a colleague closes by a wrong click and opens again goes on as it was promised, with what was answered meanwhile', async () => {
  // Three targets of different length: the reply after 30 minutes is the nearest, the answer
  // follows at 60 and the resolution at 240.
  const goals = { serviceCalendar: always, responseGoalMinutes: 60, resolutionGoalMinutes: 240, nextReplyMinutes: 30 }
  const { id: record_id } = await open((await configure('Slips', goals)).id)
  const happen = (what: (c: Changing) => Promise<unknown>) =>
    door.change({ account: 'ada', email: mail('ada') }, c => what(c.as(systemOf('workspace'))))
  // Makes the customer wait for a reply, so that there is a waiting_since which closing and
  // opening could lose.
  await happen(c => awaitReply(c, record_id))
  // Turns fields that are missing into null, because toEqual tells undefined from null and a field
  // may be unset in one reading and null in the next.
  const standing = async () => {
    const { responded_at, waiting_since, due_at, next_at, runs, ended_at } = await last(record_id)
    return { responded_at: responded_at ?? null, waiting_since, due_at, next_at, runs, ended_at: ended_at ?? null }
  }
  const setStatus = (status: string) => ask('bea', 'saveRecord', { record_id, status })
  const before = await standing()
  // The slip happens twice, since a second one must restore the same state as the first. The runs
  // are compared as well: unlike a stay in the archive, the slip leaves no gap in them.
  for (let time = 0; time < 2; time++) {
    await setStatus('RESOLVED')
    expect(await standing()).toMatchObject({ ended_at: expect.any(String), due_at: null })
    await setStatus('OPEN')
    expect(await standing()).toEqual(before)
  }
  await setStatus('RESOLVED')
  // The answer goes out while the ticket is closed. After the opening it counts: the customer no
  // longer waits, and the runs are still those from before.
  await happen(c => answerLeft(c, { record_id, author: mail('bea') }))
  await setStatus('OPEN')
  expect(await standing()).toMatchObject({ responded_at: expect.any(String), waiting_since: null, runs: before.runs })
})
