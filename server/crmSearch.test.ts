import { expect, test } from 'vitest'
import type { Feature } from '#server/core/feature.ts'
import { openTestDoor } from '#tests/door.ts'
import { taskEdit } from '#tests/taskEdit.ts'

const features = import.meta.glob<Feature>(
  [
    './{calls,chat,comments,meetings,roles,spaces,tasks,transcripts,website,workspaces}/feature.ts',
    './documents/docs/feature.ts',
    './crm/{configuration,customers,inquiries,records,sales/{distribution,playbooks}}/feature.ts',
  ],
  { import: 'default', eager: true },
)
const { call, door } = await openTestDoor(Object.values(features))
const ask = async (person: string, name: string, input: object) => {
  const answer = await call(person, `POST /functions/${name}`, input)
  return answer.data ?? answer
}

// Ada owns the workspace, and Bea sells there. Gil is a guest.
await door.change({ account: 'ada', email: 'ada@example.com' }, async c => {
  const inside = c.systemIn('workspace')
  await inside.update('WorkspaceMembership', 'member-bea', { permissions: ['crm.access'] })
  const linden = { kind: 'COMPANY' as const, name: 'Linden', contact_points: [], contact_keys: [] }
  await inside.create('CrmCustomer', { id: 'linden', ...linden, owner_email: 'ada@example.com' })
})

test('whoever uses the CRM finds what was said about customers in this workspace, as far as they may read it', async () => {
  const search = (person: string, more: object = {}) => ask(person, 'discoverySearch', { text: 'barge', ...more })
  const titles = async (person: string, more?: object) =>
    (await search(person, more)).rows.map(({ title }: { title: string }) => title)
  const make = (person: string, title: string) =>
    ask(person, 'saveRecord', { kind: 'LEAD', title, customer_id: 'linden' })
  const { id: record_id } = await make('bea', 'A barge for Linden')
  await make('ada', 'The barge of Ada')
  const body = `${'They have asked again. '.repeat(20)}Their barge leaks.`
  await ask('bea', 'addRecordNote', { record_id, body })

  expect(await titles('bea')).toEqual(['A barge for Linden', body])
  expect((await titles('ada', { source: 'CrmRecord' })).toSorted()).toEqual(['A barge for Linden', 'The barge of Ada'])
  expect(await titles('bea', { text: ' ' })).toEqual([])
  expect(await search('gil')).toMatch(/^40[34]/)

  for (let made = 0; made < 8; made++) await make('bea', `Barge ${made}`)
  const first = await search('bea')
  const second = await search('bea', { after: first.next })
  expect([first.rows.length, second.rows.length, second.hasMore]).toEqual([6, 4, false])
  expect(await search('bea', { after: '-1' })).toBe('400 WRONG_INPUT')
})

test('what was said in a call leads to where it belongs, and tasks are found by their files alone', async () => {
  const rowsOf = async (source: string) => (await ask('ada', 'discoverySearch', { text: 'mooring', source })).rows
  const { id: list_id } = await call('ada', 'POST /entities/List', { name: 'Plans', space_id: 'studio' })
  const addTask = (id: string, title: string, attachments: object[] = []) =>
    call('ada', `POST /tasks/${id}/edits`, taskEdit({ title, list_id, attachments }, 'create'))
  await addTask('fees', 'Mooring fees')
  const file = { id: 'plan', file_name: 'mooring.pdf', file_url: 'https://files.example.com/mooring.pdf' }
  await addTask('harbour', 'Harbour', [file])
  expect(await rowsOf('TaskFile')).toMatchObject([{ title: 'Harbour', snippet: 'mooring.pdf' }])

  await door.change({ account: 'ada', email: 'ada@example.com' }, async c => {
    const inside = c.systemIn('workspace')
    const held = { scope_type: 'TASK', scope_id: 'harbour', is_video: false, status: 'ENDED' } as const
    await inside.create('CallSession', { id: 'call', ...held, host_email: 'ada@example.com' })
    const said = { text: 'The mooring costs too much.', status: 'READY', source: 'LIVE' } as const
    await inside.create('CallTranscript', { call_id: 'call', ...said })
  })
  expect(await rowsOf('CallTranscript')).toMatchObject([
    {
      title: 'The mooring costs too much.',
      scope: 'Harbour',
      shown_in: { kind: 'task', entity: 'Task', entity_id: 'harbour' },
    },
  ])
})
