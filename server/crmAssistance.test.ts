import { expect, onTestFinished, test } from 'vitest'
import type { Feature } from '#server/core/feature.ts'
import { openTestDoor } from '#tests/door.ts'
import { startModelServer } from '#tests/modelServer.ts'

const features = import.meta.glob<Feature>(
  [
    './{admin,roles,workspaces}/feature.ts',
    './crm/{assistance,configuration,customers,records,sales/{distribution,playbooks}}/feature.ts',
  ],
  { import: 'default', eager: true },
)

test('a model reads what somebody has reviewed and may take out of the CRM, and nothing else', async () => {
  const model = await startModelServer({ think: () => ({ answer: { text: 'They want a barge.' } }) })
  onTestFinished(() => model.stop())
  const { call, door } = await openTestDoor(Object.values(features), {
    ...model.settings,
    ASSISTANT_REGION: 'Frankfurt',
  })
  const ask = async (person: string, name: string, input: object) => {
    const answer = await call(person, `POST /functions/${name}`, input)
    return answer.data ?? answer
  }
  const allow = (permissions: string[]) =>
    door.change({ account: 'ada', email: 'ada@example.com' }, c =>
      c.systemIn('workspace').update('WorkspaceMembership', 'member-bea', { permissions }),
    )
  await door.change({ account: 'ada', email: 'ada@example.com' }, async c => {
    const linden = { kind: 'COMPANY' as const, name: 'Linden', contact_points: [], contact_keys: [] }
    await c.systemIn('workspace').create('CrmCustomer', { id: 'linden', ...linden, owner_email: 'ada@example.com' })
  })
  await allow(['crm.access', 'data.export'])
  const lead = { kind: 'LEAD', title: 'A barge', qualification: 'They have the money.', customer_id: 'linden' }
  const { id: record_id } = await ask('bea', 'saveRecord', lead)
  await ask('bea', 'addRecordNote', { record_id, body: 'A secret' })

  const wanted = { record_id, sources: ['title', 'description'] }
  const { sources, reviewHash, ...receiver } = await ask('bea', 'reviewAssistance', wanted)
  expect(receiver).toEqual({ service: new URL(model.settings.ASSISTANT_URL).host, region: 'Frankfurt' })
  expect(sources).toEqual([
    { source: 'title', text: 'A barge' },
    { source: 'description', text: 'They have the money.' },
  ])
  const request = { ...wanted, kind: 'SUMMARY', language: 'en', reviewHash }
  expect(await ask('bea', 'askAssistance', request)).toEqual({ text: 'They want a barge.' })
  const read = JSON.stringify(model.asked)
  expect(read).toContain('They have the money.')
  expect(read).not.toMatch(/A secret|Linden/)

  expect(await ask('bea', 'askAssistance', { ...request, sources: ['notes'] })).toBe('409 CRM_SOURCES_CHANGED')
  await ask('bea', 'saveRecord', { record_id, title: 'Two barges' })
  expect(await ask('bea', 'askAssistance', request)).toBe('409 CRM_SOURCES_CHANGED')
  expect(model.asked).toHaveLength(1)

  await allow(['crm.access'])
  expect(await ask('bea', 'reviewAssistance', wanted)).toBe('403 FORBIDDEN')
})
