import { readFileSync } from 'node:fs'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { makeMachineKey } from '#server/core/reach/machineKeys.ts'
import { openCrmServer } from '#tests/crmServer.ts'
import { ask, visit } from '#tests/journey.ts'

let server: Awaited<ReturnType<typeof openCrmServer>>
let key = ''

beforeAll(async () => {
  const made = { home: 'workspace', purpose: 'api', name: 'Website', author: 'ada@example.com', until: null } as const
  server = await openCrmServer({}, async database => {
    key = await makeMachineKey(database, { ...made, scopes: ['crm:read', 'crm:write'] })
  })
})
afterAll(() => server.stop())

test('a program sends a lead as the reference says, once however often, until the maker of its key has left', async () => {
  const ada = await visit('/CRM?section=api-completion', { person: 'ada' }, server)
  await ada.getByLabel('Exact CRM operation').click()
  await ada.getByRole('option', { name: 'Save a lead, deal or ticket' }).click()
  const download = ada.waitForEvent('download')
  await ada.getByRole('button', { name: 'Download operation reference' }).click()
  const { path, originalRequestRecovery } = JSON.parse(readFileSync((await (await download).path())!, 'utf8'))

  const send = async (to: string, input: object) => {
    const headers = { authorization: `Bearer ${key}`, 'content-type': 'application/json' }
    const answer = await fetch(`${server.address}/api/${to}`, { method: 'POST', headers, body: JSON.stringify(input) })
    return answer.ok ? (await answer.json()).data : answer.status
  }
  const lead = { kind: 'LEAD', title: 'Forty chairs', customer_id: 'linden', operation_id: 'website-0001' }
  const [one, other] = await Promise.all([send(path, lead), send(path, lead)])
  expect(other.id).toBe(one.id)
  const { check, body } = originalRequestRecovery
  expect(await send(check, { ...body, originalRequestKey: 'website-0001' })).toMatchObject({ state: 'done' })
  await ada.goto('/CRM?section=leads')
  await ada.getByRole('link', { name: 'Forty chairs' }).waitFor() // which refuses two of them

  await ask(ada, 'ada', '/workspaces/workspace/transfer-ownership', { email: 'bea@example.com' })
  const leaving = { workspace_id: 'workspace', membership_id: 'member-ada', action: 'remove' }
  await ask(ada, 'bea', '/functions/manageMembership', leaving)
  expect(await send(path, { ...lead, operation_id: 'website-0002' })).toBe(403)
})
