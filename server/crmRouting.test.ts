import { beforeAll, expect, test, vi } from 'vitest'
import type { AnswerOf } from '#common/core/functions.ts'
import type { listRoutings } from '#common/crm/sales/routing/functions.ts'
import type { Feature } from '#server/core/feature.ts'
import { openPresence, readPresence } from '#server/core/live/presence.ts'
import { named, openTestDoor } from '#tests/door.ts'

// Who gets a ticket.

const features = Object.values(
  import.meta.glob<Feature>(['./**/feature.ts', '!./core/*'], { import: 'default', eager: true }),
)
const { call, door, database } = await openTestDoor(features)

let keys = 0
async function ask(person: string, name: string, input: object) {
  const answer = await call(person, `POST /functions/${name}`, input, named(`${keys++}`))
  return typeof answer === 'string' ? answer : answer.data
}
function must<T>(answer: T) {
  if (typeof answer === 'string') throw new Error(answer)
  return answer
}
const mail = (name: string) => `${name}@example.com`

let queue_id: string
let route: { id: string; version: number }
beforeAll(async () => {
  await door.change({ account: 'ada', email: mail('ada') }, async c => {
    const inside = c.systemIn('workspace')
    await inside.update('WorkspaceMembership', 'member-bea', { permissions: ['crm.access'] })
    const linden = { kind: 'COMPANY', name: 'Linden', owner_email: mail('ada') } as const
    await inside.create('CrmCustomer', { id: 'linden', ...linden, contact_points: [], contact_keys: [] })
  })
  const presence = openPresence(database)
  for (const person of ['ada', 'bea']) presence.enter(person)
  await vi.waitUntil(async () => Object.keys(await readPresence(database, ['ada', 'bea'])).length === 2)
  ;({ id: queue_id } = must(await ask('ada', 'configureQueue', { name: 'Machines', timezone: 'UTC' })))
  for (const person of ['ada', 'bea']) must(await ask(person, 'updateAvailability', { status: 'AVAILABLE', note: '' }))
  const agent = { email: mail('bea'), skills: ['Coins'], maxOpen: 1, escalation: false }
  route = must(
    await ask('ada', 'configureServiceRoute', {
      name: 'Machines',
      publish: true,
      labelFa: '',
      queueId: queue_id,
      requiredSkills: ['coins'],
      availabilityMinutes: 60,
      agents: [agent, { ...agent, email: mail('ada'), skills: [] }],
    }),
  )
})

const addTicket = async (title: string): Promise<string> =>
  must(await ask('ada', 'saveRecord', { kind: 'TICKET', title, customer_id: 'linden', queue_id })).id
const evaluate = (record_id: string, mode = 'ASSIGN', person = 'ada') =>
  ask(person, 'evaluateRouting', { record_id, definition_id: route.id, version: route.version, mode })
const read = async (record_id: string, person = 'ada'): Promise<AnswerOf<typeof listRoutings>> =>
  must(await ask(person, 'listRoutings', { record_id }))
const ownerOf = async (id: string) => (await call('ada', `GET /entities/CrmRecord/${id}`)).owner_email

test('two tickets for the last place of somebody go there once, and the other is evaluated again', async () => {
  const tickets = [await addTicket('Coins are stuck'), await addTicket('No ticket comes out')]
  for (const ticket of tickets) must(await evaluate(ticket))
  const evaluations = await Promise.all(tickets.map(async ticket => (await read(ticket)).rows[0]!))
  for (const { isCurrent, result } of evaluations)
    expect({ isCurrent, ...result }).toMatchObject({
      isCurrent: true,
      selected: mail('bea'),
      candidates: [{ reasons: [], open: 0, isOnline: true }, { reasons: ['SKILLS', 'CAPACITY'] }],
    })
  const apply = (at: number) =>
    ask('ada', 'applyRouting', { record_id: tickets[at], evaluation_id: evaluations[at]!.id })
  const answers = await Promise.all([apply(0), apply(1)])
  const [refused] = answers.filter(answer => typeof answer === 'string')
  expect(refused).toMatch(/^409 CRM_EVALUATION_OVER/)
  const last = answers.indexOf(refused)
  expect(await Promise.all(tickets.map(ownerOf))).toEqual(tickets.map((_, at) => mail(at === last ? 'ada' : 'bea')))
  expect((await read(tickets[last]!)).rows[0]).toMatchObject({ isCurrent: false })
  must(await evaluate(tickets[last]!))
  const { result } = (await read(tickets[last]!)).rows[0]!
  expect(result.selected).toBeUndefined()
  expect(result.candidates[0]).toMatchObject({ open: 1, reasons: ['CAPACITY'] })
})

test('whoever works, and says that they are well, is there, whatever they had said the evening before', async () => {
  const ticket = await addTicket('Coins come out')
  const availability = async () => {
    must(await evaluate(ticket))
    return (await read(ticket)).rows[0]!.result.candidates[0]!.availability
  }
  must(await ask('bea', 'updateAvailability', { status: 'AWAY', note: '' }))
  expect(await availability()).toBe('UNAVAILABLE')
  must(await ask('bea', 'clockAttendance', { action: 'CLOCK_IN' }))
  expect(await availability()).toBe('AVAILABLE')
  must(await ask('bea', 'markOk', {}))
  expect(await availability()).toBe('AVAILABLE')
  must(await ask('bea', 'updateAvailability', { status: 'BUSY', note: '' }))
  expect(await availability()).toBe('LIMITED')
})

test('only those who edit a ticket evaluate it, by what is published for its queue', async () => {
  const ticket = await addTicket('Wrong change')
  expect(await evaluate(ticket, 'ASSIGN', 'bea')).toMatch(/^40[34]/)
  expect(await ask('bea', 'listRoutings', { record_id: ticket })).toMatch(/^40[34]/)
  const other = must(await ask('ada', 'configureQueue', { name: 'Boats', timezone: 'UTC' }))
  must(await ask('ada', 'saveRecord', { record_id: ticket, queue_id: other.id }))
  expect(await evaluate(ticket)).toMatch(/^409/)
  must(await ask('ada', 'saveRecord', { record_id: ticket, queue_id }))
  must(await evaluate(ticket, 'HANDOFF'))
  must(
    await ask('ada', 'configureServiceRoute', {
      id: route.id,
      name: 'Machines',
      publish: true,
      availabilityMinutes: 30,
    }),
  )
  expect((await read(ticket)).rows).toMatchObject([{ isCurrent: false, version: 1 }])
  expect(await evaluate(ticket)).toMatch(/^409 STALE/)
  expect(await ask('bea', 'configureServiceRoute', { id: route.id, name: 'Mine' })).toMatch(/^403/)
  const stranger = [{ email: mail('una'), skills: [], maxOpen: 1, escalation: false }]
  expect(await ask('ada', 'configureServiceRoute', { id: route.id, name: 'Machines', agents: stranger })).toMatch(/^4/)
})
