import { beforeEach, expect, test } from 'vitest'
import type { Feature } from '#server/core/feature.ts'
import { storeFile } from '#server/core/files/files.ts'
import { named, openTestDoor } from '#tests/door.ts'
import { seedPartner, seedPerson } from '#tests/people.ts'
import { taskEdit } from '#tests/taskEdit.ts'

// What somebody might try who wants more of the customers and records than they were given.

const features = Object.values(
  import.meta.glob<Feature>(['./**/feature.ts', '!./core/*'], { import: 'default', eager: true }),
)
const { call, database, door } = await openTestDoor(features)
const mail = (name: string) => `${name}@example.com`

const allow = (user_id: string, permissions: string[]) =>
  door.change({ account: 'ada', email: mail('ada') }, async c => {
    const inside = c.systemIn('workspace')
    const [membership] = await inside.list('WorkspaceMembership', { query: { user_id } })
    await inside.update('WorkspaceMembership', membership!.id, { permissions })
  })

let keys = 0
async function ask(person: string, name: string, input: object) {
  const answer = await call(person, `POST /functions/${name}`, input, named(`${keys++}`))
  return typeof answer === 'string' ? answer : answer.data
}

// Ada owns the workspace. Bea, Cem and Dan use the CRM, Eve does not, and Gil is a guest whom somebody has allowed to.
for (const name of ['cem', 'dan', 'eve']) await seedPerson(database, name)
await seedPartner(database)
await door.change({ account: 'ada', email: mail('ada') }, async c => {
  const inside = c.systemIn('workspace')
  const permissions = ['crm.access']
  await inside.update('WorkspaceMembership', 'member-bea', { permissions })
  await inside.update('WorkspaceMembership', 'member-gil', { permissions })
  for (const user_id of ['cem', 'dan', 'eve'])
    await inside.create('WorkspaceMembership', {
      user_id,
      user_email: mail(user_id),
      role_id: 'workspace-user',
      status: 'active',
      ...(user_id !== 'eve' && { permissions }),
    })
})
const { stages } = await ask('ada', 'configurePipeline', {
  name: 'Sales',
  stages: [
    { key: 'new', name: 'New', category: 'OPEN', probability: 0.0000001 },
    { key: 'won', name: 'Won', category: 'WON', probability: 100 },
  ],
})
const first: string = stages[0].id
const { id: queue_id } = await ask('ada', 'configureQueue', { name: 'Support', timezone: 'UTC' })
const { id: customer_id } = await ask('ada', 'saveCustomer', { kind: 'COMPANY', name: 'Linden', contact_points: [] })

let id: string
beforeEach(async () => {
  ;({ id } = await ask('bea', 'saveRecord', {
    kind: 'DEAL',
    title: 'Spring order',
    customer_id,
    stage_id: first,
    amount: '5',
    currency: 'EUR',
  }))
})

const attacks: [attack: string, outcome: unknown, attempt: () => Promise<unknown>][] = [
  [
    'takes away what a deal or ticket stands in',
    Array(5).fill(expect.stringMatching(/^4/)),
    async () => {
      const { id: ticket } = await ask('bea', 'saveRecord', { kind: 'TICKET', title: 'Broken', customer_id, queue_id })
      return [
        await ask('bea', 'saveRecord', { record_id: id, stage_id: null }),
        await ask('bea', 'saveRecord', { record_id: id, stage_id: '' }),
        await ask('bea', 'saveRecord', { record_id: id, customer_id: '' }),
        await ask('bea', 'saveRecord', { record_id: ticket, queue_id: null }),
        await ask('bea', 'saveRecord', { record_id: ticket, queue_id: '' }),
      ]
    },
  ],
  [
    'leaves a way in before they hand a deal on',
    ['403 FORBIDDEN', '404 NOT_FOUND'],
    async () => {
      const grant = { entity_type: 'CrmRecord', entity_id: id, principal_type: 'USER', principal_id: mail('bea') }
      const granted = await call('bea', 'POST /entities/EntityAccess', { ...grant, access_level: 'MANAGE' })
      await ask('ada', 'assignRecord', { record_id: id, owner_email: mail('cem') })
      return [granted, await call('bea', `GET /entities/CrmRecord/${id}`)]
    },
  ],
  [
    'is a guest who looks for the people, customers and records there',
    Array(9).fill('403 FORBIDDEN'),
    async () => [
      await ask('gil', 'getCrmPeople', {}),
      await ask('gil', 'getCrmAccess', {}),
      await ask('gil', 'getCrmActivity', {}),
      await ask('gil', 'saveCustomer', { kind: 'PERSON', name: 'Gil', contact_points: [] }),
      await ask('gil', 'countRecords', { kind: 'DEAL', filters: {}, today: '2026-12-26' }),
      await ask('gil', 'saveSavedView', {
        kind: 'DEAL',
        name: 'x',
        visibility: 'WORKSPACE',
        layout: 'LIST',
        filters: {},
        presentation: { columns: [], sort: { field: 'title', direction: 'asc' } },
      }),
      await ask('gil', 'getMyCrmFigures', { today: '2026-12-26' }),
      await ask('gil', 'saveRecord', { kind: 'DEAL', title: 'x', customer_id, stage_id: first }),
      await ask('gil', 'assignRecords', { rows: [{ id }], owner_email: mail('gil'), team_id: null }),
    ],
  ],
  [
    'belongs to a partner whose team was let in',
    ['404 NOT_FOUND', [], []],
    async () => {
      await ask('bea', 'assignRecord', { record_id: id, owner_email: mail('bea'), team_id: 'branch-people' })
      return [
        await call('pia', `GET /entities/CrmRecord/${id}`),
        await call('pia', 'POST /entities/CrmCustomer/filter', {}),
        await call('pia', 'POST /entities/CrmPipeline/filter', {}),
      ]
    },
  ],
  [
    'names amounts, currencies and dates that there are not',
    Array(8).fill('400 WRONG_INPUT'),
    async () =>
      Promise.all(
        [
          { amount: '1e999' },
          { amount: '-0' },
          { amount: '-5' },
          { amount: '9'.repeat(400) },
          { amount: '۱۲' },
          { amount: 'NaN' },
          { currency: 'eur' },
          { expected_close: '2026-02-30' },
        ].map(each => ask('bea', 'saveRecord', { record_id: id, ...each })),
      ),
  ],
  [
    'weighs deals by next to nothing',
    '0',
    async () =>
      (
        await ask('bea', 'runAnalytics', {
          query_json: { entity: 'DEAL', metric: { type: 'WEIGHTED_SUM' }, currency: 'EUR' },
          timeZone: 'UTC',
        })
      ).value,
  ],
  [
    'converts a lead twice at once',
    1,
    async () => {
      const { id: lead } = await ask('bea', 'saveRecord', { kind: 'LEAD', title: 'Fair', customer_id })
      const convert = () => ask('bea', 'convertLead', { record_id: lead, stage_id: first })
      const answers = await Promise.all([convert(), convert(), convert()])
      const deals = await call('bea', 'POST /entities/CrmRecord/filter', { query: { lead_id: lead } })
      expect(answers.filter(each => each === '409 CRM_LEAD_CONVERTED')).toHaveLength(2)
      return deals.length
    },
  ],
  [
    'hands on what is not theirs among others',
    [true, false, false],
    async () => {
      const closed = await ask('cem', 'saveRecord', { kind: 'LEAD', title: 'Closed', customer_id })
      const read = await ask('cem', 'saveRecord', { kind: 'LEAD', title: 'Read', customer_id })
      await ask('cem', 'shareRecord', { record_id: read.id, reader_emails: [], editor_emails: [mail('bea')] })
      const { results } = await ask('bea', 'assignRecords', {
        rows: [id, closed.id, read.id].map(id => ({ id })),
        owner_email: mail('dan'),
        team_id: null,
      })
      return results.map(({ committed }: { committed: boolean }) => committed)
    },
  ],
  [
    'enters themselves as an editor of their own deal before it is handed on',
    '404 NOT_FOUND',
    async () => {
      await ask('bea', 'shareRecord', { record_id: id, reader_emails: [mail('bea')], editor_emails: [mail('bea')] })
      await ask('ada', 'assignRecord', { record_id: id, owner_email: mail('cem'), team_id: null })
      return call('bea', `GET /entities/CrmRecord/${id}`)
    },
  ],
  [
    'writes down the address of a file in a deal that is closed to them, or became so with the whole CRM',
    [1, 0, 0],
    async () => {
      const key = 'd'.repeat(64)
      const file = { account: 'ada', name: '', type: 'text/plain', size: 1, sha256: '', isOpen: false }
      await storeFile(database, { ...file, key })
      const opens = async (id: string) =>
        (await database.query('select from record where id = $1 and keys @> $2', [id, [`uploads/${key}`]])).length
      const description = `See /api/uploads/platform/${key}`
      const lead = { kind: 'LEAD', title: 'File', customer_id, qualification: description }
      const theirs = await ask('ada', 'saveRecord', lead)
      const copied = await ask('bea', 'saveRecord', lead)

      await ask('ada', 'shareRecord', { record_id: theirs.id, reader_emails: [mail('dan')], editor_emails: [] })
      await allow('dan', [])
      const list = await call('ada', 'POST /entities/List', { name: 'Plans', space_id: 'studio' })
      await call('dan', 'POST /tasks/trap/edits', taskEdit({ title: 'Trap', list_id: list.id, description }, 'create'))
      await allow('dan', ['crm.access'])
      expect(await call('dan', 'GET /entities/Task/trap')).toMatchObject({ description })
      return [await opens(theirs.id), await opens(copied.id), await opens('trap')]
    },
  ],
  [
    'hands on the same records as somebody else, the last one first',
    Array(6).fill(20),
    async () => {
      const rows: { id: string }[] = []
      for (let at = 0; at < 20; at++)
        rows.push({ id: (await ask('bea', 'saveRecord', { kind: 'LEAD', title: 'Fair', customer_id })).id })
      const batches = ['cem', 'dan', 'bea', 'cem', 'dan', 'bea'].map((name, at) =>
        ask('ada', 'assignRecords', {
          rows: at % 2 ? rows : rows.toReversed(),
          owner_email: mail(name),
          team_id: null,
        }),
      )
      const answers = await Promise.all(batches)
      return answers.map(({ results }) => results?.filter(({ committed }: { committed: boolean }) => committed).length)
    },
  ],
  [
    'lets themselves in again while their deal is handed on',
    Array(8).fill('404 NOT_FOUND'),
    async () => {
      const found: unknown[] = []
      for (let round = 0; round < 8; round++) {
        const lead = await ask('bea', 'saveRecord', { kind: 'LEAD', title: 'Fair', customer_id })
        const share = () =>
          ask('bea', 'shareRecord', { record_id: lead.id, reader_emails: [], editor_emails: [mail('bea')] })
        const handOn = ask('ada', 'assignRecord', { record_id: lead.id, owner_email: mail('cem') })
        await Promise.all([share(), share(), handOn, share(), share(), share()])
        found.push(await call('bea', `GET /entities/CrmRecord/${lead.id}`))
      }
      return found
    },
  ],
]
test.for(attacks)('nobody gets further who %s', async ([, outcome, attempt]) => {
  expect(await attempt()).toEqual(outcome)
})
