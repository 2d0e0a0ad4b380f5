import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { json } from 'node:stream/consumers'
import { afterAll, expect, test } from 'vitest'
import * as functions from '#common/automations/connections/functions.ts'
import type { ConnectedService } from '#common/automations/connections/services.ts'
import type { AutomationRun } from '#common/automations/model/run.ts'
import { serveConnections } from '#server/automations/connections/serveConnections.ts'
import { offerWebhook } from '#server/automations/runner/offerWebhook.ts'
import { type Feature, feature } from '#server/core/feature.ts'
import type { publicFetch } from '#server/core/outside/publicFetch.ts'
import { openTestDoor } from '#tests/door.ts'

/** Stands in for all services. It tells only those who know its token, and remembers what they have written. */
const written: [path: string, body: unknown][] = []
const tokens = ['Bearer right', 'right', `Basic ${btoa('ada@example.com:right')}`]
const answers: Record<string, object | undefined> = {
  '/slack/auth.test': { ok: true },
  '/slack/chat.postMessage': { ok: false, error: 'channel_not_found' },
  '/github/user': {},
  '/github/repos/team/garden/issues': { html_url: 'https://example.com/garden/1' },
  '/jira/rest/api/2/myself': {},
  '/jira/rest/api/2/project/GAR': {
    issueTypes: [
      { id: '1', name: 'Part', subtask: true },
      { id: '2', name: 'Story', subtask: false },
      { id: '3', name: 'Task', subtask: false },
    ],
  },
  '/jira/rest/api/2/issue': { key: 'GAR-7' },
  '/linear/graphql': {
    data: { teams: { nodes: [{ id: 'team-1' }] }, issueCreate: { issue: { url: 'https://example.com/LIN-1' } } },
  },
  '/hook': {},
  '/github/repos/team/closed/issues': { message: 'Issues are disabled' },
}
const standIn = createServer(async (request, response) => {
  const path = request.url ?? ''
  if (path === '/busy') return response.writeHead(503).end()
  if (path !== '/hook' && !tokens.includes(request.headers.authorization ?? '')) return response.writeHead(401).end()
  if (request.method === 'POST') written.push([path, await json(request)])
  response.writeHead(path.includes('closed') ? 410 : answers[path] ? 200 : 404, { 'content-type': 'application/json' })
  response.end(JSON.stringify(answers[path] ?? {}))
})
await new Promise<void>(done => standIn.listen(0, '127.0.0.1', done))
afterAll(() => standIn.close())
const address = `https://127.0.0.1:${(standIn.address() as AddressInfo).port}`
const ask = ((url, request) => fetch(url.replace('https:', 'http:'), request as RequestInit)) as typeof publicFetch

const features = import.meta.glob<Feature>(
  [
    '../../{admin,comments,fields,roles,spaces,tasks,workflows,workspaces}/feature.ts',
    '../../{forms/*,office/organization}/feature.ts',
    '../../tasks/types/feature.ts',
    '../{rules,runner}/feature.ts',
  ],
  { import: 'default', eager: true },
)
const connections = feature(functions, f => serveConnections(f, ask))
const { call, door } = await openTestDoor([connections, ...Object.values(features)])
offerWebhook(ask)
await door.ready()

const askFor = async (person: string, name: string, input: object) => {
  const answer = await call(person, `POST /functions/${name}`, input)
  return typeof answer === 'string' ? answer : answer.data
}
const connect = (service: ConnectedService, more: object, person = 'ada') =>
  askFor(person, 'connectAutomationService', { service, address: `${address}/${service}`, account: '', ...more })

/** What has come of a step, once it is over. */
async function run(type: string, params: object) {
  const rule = await askFor('ada', 'createAutomationRule', {
    name: type,
    scope_type: 'WORKSPACE',
    run_as_user_email: 'ada@example.com',
    trigger_json: { eventType: 'manual.requested', filtersJson: {} },
    actions_json: [{ type, params }],
    is_active: true,
  })
  written.length = 0
  await askFor('ada', 'runAutomationNow', { rule_id: rule.id })
  const read = async () => {
    const { items }: { items: AutomationRun[] } = await askFor('ada', 'listAutomationRuns', { rule_id: rule.id })
    return items[0]?.finished_at ? items[0].action_results_json[0] : undefined
  }
  await expect.poll(read).toBeDefined()
  const { status, message } = (await read())!
  return [status, message, written.at(-1)]
}
const offered = async () => (await askFor('bea', 'listAutomationOffers', {})).actions as string[]

test('a workspace is connected with a service that knows its token, and steps write there', async () => {
  expect(await offered()).not.toContain('create_github_issue')
  const issue = { repository: 'team/garden', title: 'Roses\nwilt', description: 'All of them' }
  expect(await run('create_github_issue', issue)).toEqual([
    'FAILED',
    'GitHub is not connected. Whoever manages automations can do that.',
    undefined,
  ])

  expect(await connect('github', { token: 'wrong' })).toBe('409 AUTOMATION_TOKEN_REFUSED')
  expect(await connect('github', { token: 'right' }, 'bea')).toBe('403 FORBIDDEN')
  expect(JSON.stringify(await connect('github', { token: 'right' }))).not.toContain('right')
  expect(await offered()).toContain('create_github_issue')
  expect(await run('create_github_issue', issue)).toEqual([
    'SUCCESS',
    'https://example.com/garden/1',
    ['/github/repos/team/garden/issues', { title: 'Roses wilt', body: 'All of them' }],
  ])
  expect(await run('create_github_issue', { ...issue, repository: '../user' })).toEqual([
    'FAILED',
    'Name the repository with its owner, as in “team/project”.',
    undefined,
  ])

  expect(await run('create_github_issue', { ...issue, repository: 'team/closed' })).toMatchObject([
    'FAILED',
    'The service has refused this (410: Issues are disabled).',
    expect.anything(),
  ])

  // Nobody gets the token by naming another place.
  expect(await connect('github', { address: `${address}/slack` })).toBe('400 WRONG_INPUT')
  await askFor('ada', 'disconnectAutomationService', { service: 'github' })
  expect(await connect('github', {})).toBe('400 WRONG_INPUT')
})

test.for<[ConnectedService, string, string, object, unknown[]]>([
  [
    'slack',
    '',
    'send_slack',
    { channel: '#garden', message: 'Roses <!channel>' },
    [
      'FAILED',
      'The service has refused this (channel_not_found).',
      ['/slack/chat.postMessage', { channel: '#garden', text: 'Roses &lt;!channel&gt;' }],
    ],
  ],
  [
    'jira',
    'ada@example.com',
    'create_jira_issue',
    { project: 'GAR', title: 'Roses' },
    [
      'SUCCESS',
      'GAR-7',
      ['/jira/rest/api/2/issue', { fields: { project: { key: 'GAR' }, summary: 'Roses', issuetype: { id: '3' } } }],
    ],
  ],
  [
    'linear',
    '',
    'create_linear_issue',
    { team: 'gar', title: 'Roses' },
    [
      'SUCCESS',
      'https://example.com/LIN-1',
      ['/linear/graphql', { variables: { input: { title: 'Roses', teamId: 'team-1' } } }],
    ],
  ],
])('%s hears what a rule has to say', async ([service, account, type, params, expected]) => {
  expect(await connect(service, { account, token: 'right' })).toMatchObject({ service })
  expect(await run(type, params)).toMatchObject(expected)
})

test('a webhook is told once, and nobody takes an unclear answer for a success', async () => {
  expect(await run('send_webhook', { url: `${address}/hook`, message: 'Roses' })).toMatchObject([
    'SUCCESS',
    undefined,
    ['/hook', { event: 'manual.requested', message: 'Roses' }],
  ])
  expect(await run('send_webhook', { url: `${address}/busy` })).toEqual([
    'UNKNOWN',
    'The service has given no clear answer.',
    undefined,
  ])
  expect(await run('send_webhook', { url: `${address}/nowhere` })).toEqual([
    'FAILED',
    'The service has refused this (401).',
    undefined,
  ])
})
