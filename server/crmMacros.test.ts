import { beforeAll, expect, test } from 'vitest'
import type { RecordOf } from '#common/core/records.ts'
import type { RecordRun, RequestedRule } from '#common/crm/automations/functions.ts'
import type { Feature } from '#server/core/feature.ts'
import { named, openTestDoor } from '#tests/door.ts'

// What somebody has put together for tickets, and others apply.

const features = import.meta.glob<Feature>(
  [
    './{admin,comments,fields,roles,spaces,tasks,website,workflows,workspaces}/feature.ts',
    './{forms/*,office/organization}/feature.ts',
    './tasks/types/feature.ts',
    './automations/{rules,runner}/feature.ts',
    './crm/**/feature.ts',
  ],
  { import: 'default', eager: true },
)
const { call, door } = await openTestDoor(Object.values(features))
await door.ready()

let keys = 0
async function by(person: string, name: string, input: object, key = `${keys++}`) {
  const answer = await call(person, `POST /functions/${name}`, input, named(key))
  return typeof answer === 'string' ? answer : answer.data
}

let ticket: RecordOf<'CrmRecord'>
const lists: Record<string, string> = {}
beforeAll(async () => {
  await door.change({ account: 'ada', email: 'ada@example.com' }, c =>
    c
      .systemIn('workspace')
      .update('WorkspaceMembership', 'member-bea', { permissions: ['crm.access', 'tasks.view', 'tasks.create'] }),
  )
  for (const [name, more] of [
    ['Open', {}],
    ['Closed', { is_private: true }],
  ] as const)
    lists[name] = (await call('ada', 'POST /entities/List', { name, space_id: 'studio', ...more })).id
  const { id: queue_id } = await by('ada', 'configureQueue', { name: 'Help', timezone: 'UTC' })
  const { id: customer_id } = await by('ada', 'saveCustomer', { kind: 'PERSON', name: 'Sara', contact_points: [] })
  ticket = await by('bea', 'saveRecord', { kind: 'TICKET', title: 'It leaks', customer_id, queue_id })
})

const makeMacro = (name: string, listId: string, more: object = {}): Promise<RecordOf<'AutomationRule'>> =>
  by('ada', 'createAutomationRule', {
    name,
    scope_type: 'WORKSPACE',
    scope_id: null,
    run_as_user_email: 'ada@example.com',
    trigger_json: { eventType: 'crm.ticket.macro_requested', filtersJson: {} },
    conditions_json: null,
    actions_json: [
      { type: 'create_task', params: { listId, title: 'Send a plumber' } },
      { type: 'change_record_state', params: { state: 'IN_PROGRESS' } },
    ],
    is_active: true,
    ...more,
  })
const offered = async (person = 'bea'): Promise<RequestedRule[]> =>
  (await by(person, 'listServiceMacros', { record_id: ticket.id })).macros

test('a macro is done once and in the name of whoever applies it, as they have read it', async () => {
  const macro = await makeMacro('Leak', lists.Open!)
  await makeMacro('Secret', lists.Closed!)
  await makeMacro('Off', lists.Open!, { is_active: false })
  const names = async (person?: string) => (await offered(person)).map(({ name }) => name)
  expect(await names('ada')).toEqual(['Leak', 'Secret'])
  expect(await names()).toEqual(['Leak'])

  const [{ id: macro_id, revision }] = (await offered()) as [RequestedRule]
  const wanted = { record_id: ticket.id, macro_id, revision }
  await by('ada', 'updateAutomationRule', { rule_id: macro.id, name: 'Leaking pipe' })
  expect(await by('bea', 'applyServiceMacro', wanted)).toBe('409 STALE')
  const [now] = (await offered()) as [RequestedRule]
  const again = { ...wanted, revision: now.revision }
  for (let times = 0; times < 2; times++)
    expect(await by('bea', 'applyServiceMacro', again, 'press')).toEqual({ record_id: ticket.id })

  const runs = async (): Promise<RecordRun[]> => (await by('bea', 'listRecordRuns', { record_id: ticket.id })).rows
  await expect.poll(runs).toMatchObject([{ status: 'SUCCESS', steps: [{ status: 'SUCCESS' }, { status: 'SUCCESS' }] }])
  const tasks = await call('ada', 'POST /entities/Task/filter', { query: { list_id: lists.Open } })
  expect(tasks).toMatchObject([{ title: 'Send a plumber', created_by: 'bea@example.com' }])
  expect(await call('bea', `GET /entities/CrmRecord/${ticket.id}`)).toMatchObject({ status: 'IN_PROGRESS' })
})

test('nobody applies what they are not offered, or what does not fit', async () => {
  const secret = (await offered('ada')).find(({ name }) => name === 'Secret')!
  const wanted = { record_id: ticket.id, macro_id: secret.id, revision: secret.revision }
  expect(await by('bea', 'applyServiceMacro', wanted)).toBe('409 STALE')
  const conditions_json = { operator: 'AND', conditions: [{ field: 'ticket.status', op: 'is', value: 'CLOSED' }] }
  await makeMacro('Thanks', lists.Open!, { conditions_json })
  const thanks = (await offered()).find(({ name }) => name === 'Thanks')!
  const unfit = { record_id: ticket.id, macro_id: thanks.id, revision: thanks.revision }
  expect(await by('bea', 'applyServiceMacro', unfit)).toBe('409 CRM_MACRO_UNFIT')
})
