/*
 * Sends ticket requests through one test door and checks what splitting, merging, reopening and
 * summing up effort do to the stored records. The setup writes people, a customer and two queues
 * once, and the tests share that database, so each test works on tickets it has added itself.
 * Requests go through `ask`, which hands back either the data of an answer or the failure as a
 * string. States that a test needs beforehand are written past the functions with `door.change`.
 */
import { expect, test } from 'vitest'
import configuration from '#server/crm/configuration/feature.ts'
import customers from '#server/crm/customers/feature.ts'
import links from '#server/crm/links/feature.ts'
import records from '#server/crm/records/feature.ts'
import tickets from '#server/crm/records/tickets/feature.ts'
import roles from '#server/roles/feature.ts'
import spaces from '#server/spaces/feature.ts'
import tasks from '#server/tasks/feature.ts'
import time from '#server/time/feature.ts'
import workflows from '#server/workflows/feature.ts'
import workspaces from '#server/workspaces/feature.ts'
import { named, openTestDoor } from '#tests/door.ts'
import { seedPerson } from '#tests/people.ts'
import { taskEdit } from '#tests/taskEdit.ts'

const { call, database, door } = await openTestDoor([
  configuration,
  customers,
  links,
  records,
  roles,
  spaces,
  tasks,
  tickets,
  time,
  workflows,
  workspaces,
])

// Ada owns the workspace. Bea and Cem help customers.
const mail = (name: string) => `${name}@example.com`
await seedPerson(database, 'cem')
await door.change({ account: 'ada', email: mail('ada') }, async c => {
  const inside = c.systemIn('workspace')
  const permissions = ['crm.access']
  // Bea's membership is updated, so it must exist as soon as the door is open, while Cem's has to
  // be created here.
  await inside.update('WorkspaceMembership', 'member-bea', { permissions })
  const cem = { user_id: 'cem', user_email: mail('cem'), role_id: 'workspace-user', status: 'active' as const }
  await inside.create('WorkspaceMembership', { ...cem, permissions })
  const linden = { kind: 'COMPANY' as const, name: 'Linden', contact_points: [], contact_keys: [] }
  await inside.create('CrmCustomer', { ...linden, id: 'linden', owner_email: mail('ada') })
  await inside.create('CrmQueue', { id: 'support', name: 'Support', key: 'support', archived: false, timezone: 'UTC' })
  // The archived queue is there for tests that move a ticket into it and then expect
  // CRM_QUEUE_GONE.
  await inside.create('CrmQueue', { id: 'old', name: 'Old', key: 'old', archived: true, timezone: 'UTC' })
})

/**
 * Numbers the requests, so that two calls with equal input, such as the same undo twice in a row,
 * go out under different names.
 */
let keys = 0
async function ask(person: string, name: string, input: object) {
  const answer = await call(person, `POST /functions/${name}`, input, named(`${keys++}`))
  // A failure comes back as a string such as '409 STALE' and is not thrown, so an unexpected one
  // shows only when a test looks at the result.
  return typeof answer === 'string' ? answer : answer.data
}
const add = async (title: string, person = 'bea') =>
  ask(person, 'saveRecord', { kind: 'TICKET', title, customer_id: 'linden', queue_id: 'support', priority: 'HIGH' })
const read = (id: string) => call('ada', `GET /entities/CrmRecord/${id}`)
/**
 * The direction matters: `one` is closed and points to `other`, which goes on.
 */
const merge = (one: { id: string }, other: { id: string }, person = 'bea') =>
  ask(person, 'mergeTicket', { record_id: one.id, target_id: other.id })
/**
 * For a split, `ticket` is the part that was split off, not the ticket it came from.
 */
const undo = (ticket: { id: string }, operation: string, person = 'bea') =>
  ask(person, 'undoTicketComposition', { record_id: ticket.id, operation })

test('a ticket that is split off has the same customer and people, and its undo keeps what was done there', async () => {
  const ticket = await add('Two questions')
  // Bea owns this ticket and Cem is to split it, so he becomes an editor first. The part takes the
  // people over, which is why he can edit it afterwards while Bea stays its owner.
  await door.change({ account: 'ada', email: mail('ada') }, c =>
    c.systemIn('workspace').update('CrmRecord', ticket.id, { editor_emails: [mail('cem')] }),
  )
  const part = await ask('cem', 'splitTicket', { record_id: ticket.id, title: 'The invoice', description: 'Too high' })
  expect(part).toMatchObject({
    kind: 'TICKET',
    status: 'OPEN',
    customer_id: 'linden',
    queue_id: 'support',
    priority: 'HIGH',
    owner_email: mail('bea'),
    split_from: ticket.id,
  })
  // Gives the undo something to keep: it archives the part, but this status and the note below
  // must survive.
  await ask('cem', 'saveRecord', { record_id: part.id, status: 'WAITING_CUSTOMER' })
  await ask('cem', 'addRecordNote', { record_id: part.id, body: 'They look at it.' })
  expect(await undo(part, 'SPLIT', 'cem')).toMatchObject({
    archived_at: expect.any(String),
    status: 'WAITING_CUSTOMER',
    note_count: 1,
  })
  expect(await read(ticket.id)).not.toHaveProperty('archived_at')

  // What is new waits where somebody looks.
  await door.change({ account: 'ada', email: mail('ada') }, c =>
    c.systemIn('workspace').update('CrmRecord', ticket.id, { status: 'CLOSED', queue_id: 'old' }),
  )
  // A part takes the queue of its source, as seen above, and 'old' is archived, so the split is
  // refused.
  expect(await ask('cem', 'splitTicket', { record_id: ticket.id, title: 'More', description: '' })).toBe(
    '409 CRM_QUEUE_GONE',
  )
})

test('whoever goes on with what a colleague who has left the CRM had gets what is made of it', async () => {
  const ticket = await add('Two more questions', 'cem')
  const permit = (permissions: string[]) =>
    door.change({ account: 'ada', email: mail('ada') }, async c => {
      const inside = c.systemIn('workspace')
      // The setup gave Cem's membership no id, so it has to be looked up by user.
      const [cem] = await inside.list('WorkspaceMembership', { query: { user_id: 'cem' } })
      await inside.update('WorkspaceMembership', cem!.id, { permissions })
    })
  // Without permissions Cem is out of the CRM, although his membership stays active and he still
  // owns the ticket.
  await permit([])
  const split = { record_id: ticket.id, title: 'The second', description: '' }
  expect(await ask('ada', 'splitTicket', split)).toMatchObject({ owner_email: mail('ada') })
  // The same split by Ada now goes to Cem, so only his access decides about the owner. Later tests
  // also need him back in the CRM.
  await permit(['crm.access'])
  expect(await ask('ada', 'splitTicket', split)).toMatchObject({ owner_email: mail('cem') })
})

test('of two tickets that are merged into each other at once, one goes on', async () => {
  const [one, other] = [await add('No light'), await add('Dark')]
  // Both requests start before either is awaited, in opposite directions. If both went through,
  // each ticket would be closed in favour of the other and none would be left open.
  const answers = await Promise.all([merge(one, other), merge(other, one, 'ada')])
  expect(answers.filter(answer => answer === '409 CRM_TICKET_MERGED')).toHaveLength(1)
  const statuses = [await read(one.id), await read(other.id)].map(({ status }) => status)
  // Which request wins is left open, so the statuses are compared as sets, without order.
  expect(new Set(statuses)).toEqual(new Set(['CLOSED', 'OPEN']))
})

test('a merge is undone whatever has become of the other ticket, also by whoever opens this one again', async () => {
  const [first, second, third] = [await add('One'), await add('Two'), await add('Three')]
  // A status other than the initial OPEN shows that the undo brings back what was there before the
  // merge.
  await ask('bea', 'saveRecord', { record_id: first.id, status: 'IN_PROGRESS' })
  expect(await merge(first, second)).toMatchObject({ status: 'CLOSED', merged_into: second.id })
  expect(await merge(second, third)).toMatchObject({ merged_into: third.id })
  // First already points to second and second to third, so this merge would close a ring.
  expect(await merge(third, first)).toBe('409 CRM_TICKET_MERGED')
  await ask('bea', 'archiveRecord', { record_id: second.id, archived: true })

  // By now second is itself merged and archived, and neither stops first from getting its old
  // status back.
  expect(await undo(first, 'MERGE')).toMatchObject({ status: 'IN_PROGRESS', merged_into: null })
  expect(await undo(first, 'MERGE')).toBe('409 CRM_COMPOSITION_OVER')

  await merge(first, third)
  // Saving an open status ends the merge just as the undo does, and clears `merged_into` as well.
  expect(await ask('bea', 'saveRecord', { record_id: first.id, status: 'OPEN' })).toMatchObject({ merged_into: null })
  // This is the merge that was refused above; it works now because first no longer points
  // anywhere.
  expect(await merge(third, first)).toMatchObject({ status: 'CLOSED' })
})

test('a ticket that is opened again after its queue was archived needs another one', async () => {
  const [ticket, other] = [await add('No heat'), await add('Cold')]
  await merge(ticket, other)
  // The merged ticket is moved to the archived queue while closed, so both ways of opening it
  // again, saving a status and undoing the merge, run into that queue.
  await door.change({ account: 'ada', email: mail('ada') }, c =>
    c.systemIn('workspace').update('CrmRecord', ticket.id, { queue_id: 'old' }),
  )
  const open = { record_id: ticket.id, status: 'IN_PROGRESS' }
  expect(await ask('bea', 'saveRecord', open)).toBe('409 CRM_QUEUE_GONE')
  expect(await undo(ticket, 'MERGE')).toBe('409 CRM_QUEUE_GONE')
  const elsewhere = { record_id: ticket.id, operation: 'MERGE', queue_id: 'support' }
  // Naming a usable queue lets the undo through. The status is OPEN, as before the merge, so the
  // refused change to IN_PROGRESS has left no trace.
  expect(await ask('bea', 'undoTicketComposition', elsewhere)).toMatchObject({ status: 'OPEN', queue_id: 'support' })
})

test('whoever merges edits both, and has seen them as they are', async () => {
  const [own, other] = [await add('Own', 'cem'), await add('Other')]
  // Cem may edit his own ticket but not Bea's, and the answer is the same as for a ticket that
  // does not exist.
  expect(await merge(own, other, 'cem')).toBe('404 NOT_FOUND')
  expect(await merge(own, own, 'cem')).toBe('400 WRONG_INPUT')
  await ask('bea', 'saveRecord', { record_id: other.id, title: 'Something else' })
  // `other` still holds the revision from its creation, and the new title has moved the record on
  // since. The `merge` helper sends no revision, so this check needs its own input.
  const seen = { record_id: own.id, target_id: other.id, target_revision: other.record_revision }
  expect(await ask('ada', 'mergeTicket', seen)).toBe('409 STALE')
  expect(await read(own.id)).toMatchObject({ status: 'OPEN' })
})

test('people see what they have worked themselves on the tasks of a ticket, as far as they may open these', async () => {
  const { id: record_id } = await add('Wet cellar')
  for (const name of ['pump', 'paint']) {
    await call('ada', 'POST /entities/List', { id: `list-${name}`, name, space_id: 'studio' })
    await call('ada', `POST /tasks/${name}/edits`, taskEdit({ title: name, list_id: `list-${name}` }, 'create'))
  }
  // Work starts at 8, so 1 hour ends at '09' and 2 hours at '10'; the padding keeps the time
  // valid. More than 15 hours would run past the end of the day.
  const work = (person: string, task_id: string, day: string, hours: number, is_billable = false) =>
    ask(person, 'addTimeEntry', {
      task_id,
      start_at: `${day}T08:00:00Z`,
      end_at: `${day}T${String(8 + hours).padStart(2, '0')}:00:00Z`,
      is_billable,
      note: '',
    })
  // The entries sit on the edges of the range: 1 March and 31 March count, 1 April does not. Ada's
  // 4 hours are there to be left out of Bea's sum.
  await work('bea', 'pump', '2026-03-01', 1, true)
  await work('bea', 'pump', '2026-03-31', 2)
  await work('bea', 'pump', '2026-04-01', 3)
  await work('ada', 'pump', '2026-03-02', 4)
  await work('bea', 'paint', '2026-03-03', 5)
  const effort = () => ask('bea', 'getServiceEffort', { record_id, from: '2026-03-01', to: '2026-03-31' })
  // Time is already recorded, but no task is linked to the ticket yet, so nothing counts.
  expect(await effort()).toMatchObject({ seconds: 0, entries: [] })
  for (const source_id of ['pump', 'paint'])
    await ask('bea', 'linkResource', { record_id, source_entity: 'Task', source_id, linked: true })
  // Bea's hours in March are 1 + 2 on 'pump' and 5 on 'paint', which makes 8, and only the first
  // hour is billable.
  expect(await effort()).toMatchObject({ seconds: 8 * 3600, billableSeconds: 3600 })
  // Once the list is private, Bea can no longer open 'paint'. Its 5 hours drop out although the
  // link remains, which leaves 8 - 5 = 3 hours in two entries.
  await ask('ada', 'setListPrivacy', { list_id: 'list-paint', is_private: true })
  const { seconds, entries } = await effort()
  expect([seconds, entries.map((entry: { task_title: string }) => entry.task_title)]).toEqual([
    3 * 3600,
    ['pump', 'pump'],
  ])
})
