/*
 * Tests the services behind `apiClient` without a network: the adapter of the shared `httpClient`
 * is replaced, so the real request code runs down to the point of sending. Each test sets `answer`
 * to play the server and then looks at `sent`, the requests in their order. Events on `window`
 * show what open views would hear. Timers are fake, so waiting time passes only when a test moves
 * it on.
 */
import { AxiosError, type InternalAxiosRequestConfig } from 'axios'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { apiClient } from '#client/core/data/apiClient.ts'
import { httpClient } from '#client/core/http/httpClient.ts'

const { taskAccess, customFields, calendar, interactions, assistant } = apiClient
/**
 * Kept from before the first test, so that `afterEach` can put it back.
 */
const { adapter } = httpClient.defaults

/** What a request gets: a body, or a status that refuses it (0: no answer comes). */
let answer: (request: { url: string; params: Record<string, unknown>; body: Record<string, unknown> }) => unknown
let sent: { url: string; params: object; body: object }[]

/** What open views are told of while this is done. */
async function listen(work: () => Promise<unknown>) {
  const heard: string[] = []
  const hear = ({ detail }: WindowEventMap['ririda:entity-changed']) =>
    void heard.push(`${detail.entity} ${detail.action} ${detail.id} ${detail.workspaceId}`)
  window.addEventListener('ririda:entity-changed', hear)
  // The listener goes even when the work fails, or it would go on hearing the events of later
  // tests.
  await work().finally(() => window.removeEventListener('ririda:entity-changed', hear))
  return heard
}

beforeEach(() => {
  vi.useFakeTimers()
  sent = []
  httpClient.defaults.adapter = async (config: InternalAxiosRequestConfig) => {
    // The body arrives here as JSON text, and is parsed so that tests can compare fields.
    const request = { url: config.url!, params: { ...config.params }, body: config.data ? JSON.parse(config.data) : {} }
    sent.push(request)
    const data = answer(request)
    // A number always means a status here, so a test cannot answer with a bare number as its body.
    if (typeof data !== 'number') return { status: 200, data, statusText: '', headers: {}, config }
    // 0 leaves the error without a response, as when the connection fails; 403 gives it one with
    // that status.
    const response = data ? { status: data, data: {}, statusText: '', headers: {}, config } : undefined
    throw new AxiosError(`Refused with ${data}`, 'ERR', config, null, response)
  }
})
afterEach(() => {
  httpClient.defaults.adapter = adapter
  // Timers still waiting run out while they are fake, before the real ones return.
  vi.runAllTimers()
  vi.useRealTimers()
})

test.for<[status: number, times: number]>([
  [503, 2],
  [429, 2],
  [0, 2],
  [403, 1],
])('after %i the question whether somebody reaches a task is asked %i times in all', async ([status, times]) => {
  answer = () => status
  // The `catch` is attached at once, because the rejection may come while the timers are being
  // moved on, when nothing awaits it yet.
  const asked = taskAccess.checkUserAccess('7', ' Bea@Example.com ', { reason: 'assigned' }).catch(String)
  // Enough time for the second attempt after 503, 429 or no answer; 403 is still at one request by
  // then.
  await vi.advanceTimersByTimeAsync(350)
  expect(await asked).toContain(`Refused with ${status}`)
  expect(sent).toHaveLength(times)
  // The address is sent trimmed and in lower case.
  expect(sent[0]).toMatchObject({
    url: '/entities/Task/7/access-check',
    body: { user_email: 'bea@example.com', reason: 'assigned' },
  })
})

test('many references are asked for in parts, and come in their order', async () => {
  answer = ({ body }) => (body.ids as string[]).map(id => ({ id }))
  const ids = Array.from({ length: 250 }, (_, index) => `task-${index}`)
  expect((await taskAccess.getReferences(ids)).map(({ id }) => id)).toEqual(ids)
  // 250 ids take three requests, whose answers are joined again in the order asked.
  expect(sent).toHaveLength(3)
})

test('a link that becomes a dependency shows as one before the server has answered', async () => {
  const heard: string[] = []
  const hear = ({ detail }: WindowEventMap['ririda:entity-changed']) =>
    void heard.push(`${detail.phase}: ${detail.entity} ${detail.action}`)
  window.addEventListener('ririda:entity-changed', hear)
  answer = () => {
    // Checked inside the server's part, at the moment the request arrives: both optimistic events
    // must have gone out by then, the removal before the new dependency.
    expect(heard).toEqual(['optimistic: Relationship deleted', 'optimistic: Dependency created'])
    return { id: 'new' }
  }
  const task = { id: '7', workspace_id: 'studio' }
  await taskAccess.saveRelationship(task, '8', 'WAITING_ON', { id: 'old', mode: 'RELATED' })
  window.removeEventListener('ririda:entity-changed', hear)
  expect(heard).toContain('confirmed: Dependency created')
})

test('all tasks of a scope are read page after page, each once and the newest first', async () => {
  answer = ({ params: { after } }) =>
    after
      ? { tasks: [{ id: '2', created_date: '2030-03' }, { id: '3' }], next: '' }
      : { tasks: [{ id: '1', created_date: '2030-01' }, { id: '2' }], next: 'x', context: { lists: [] } }
  const { tasks, context } = await taskAccess.getPlanningSnapshot('space', 'studio', 'task_table', {
    includeContext: true,
  })
  // Task 2 has no date on the first page and '2030-03' on the second. The later record wins, which
  // puts it before task 1 with '2030-01'; task 3 has no date and comes last. The context of the
  // first page survives the second, which brings none.
  expect([tasks.map(({ id }) => id), context]).toEqual([['2', '1', '3'], { lists: [] }])
  expect(sent.map(({ params }) => params)).toMatchObject([
    { after: '', include_context: true },
    { after: 'x', include_context: undefined },
  ])

  // The first page leads to 'x', and the page after 'x' names 'x' again, so the second request
  // ends in the error.
  answer = () => ({ tasks: [], next: 'x' })
  await expect(taskAccess.getPlanningTasks('list', '7')).rejects.toThrow('Task page did not advance')
})

test('a question about nothing asks nobody', async () => {
  expect(await taskAccess.getSubtaskSummary('')).toEqual({ count: 0, direct_count: 0 })
  expect(await taskAccess.checkUserAccess('7', ' ')).toEqual({ hasAccess: false })
  expect(await customFields.listForTask('')).toEqual([])
  await expect(taskAccess.getCapabilities(' ')).rejects.toThrow('Task capabilities require a task id')
  await expect(customFields.setSpaceInheritance('')).rejects.toThrow('Space custom-field inheritance requires a Space')
  // Counts for all five calls above: empty or blank ids are settled before a request is made.
  expect(sent).toEqual([])
})

test('what happens to an interaction is announced when the server has it, also if it answers nothing', async () => {
  answer = () => undefined
  expect(await listen(() => interactions.counter('a/b', { note: 'Two weeks more' }))).toEqual([
    expect.stringContaining('Interaction countered a/b '),
  ])
  // The slash is encoded in the address, while the event carries the id as it was given.
  expect(sent[0]!.url).toBe('/interactions/a%2Fb/counter')
  answer = () => 409
  // A refused request announces nothing.
  expect(await listen(() => interactions.accept('7').catch(() => {}))).toEqual([])
})

test('events of another calendar count as imported only when the server names them', async () => {
  const importOne = () => calendar.importEvents('studio', 'google', [{ id: 'dentist' }])
  answer = () => ({})
  await expect(importOne()).rejects.toThrow('Calendar import was not confirmed')
  answer = () => ({ events: [{ id: 'dentist' }] })
  // One event stands for the whole import, so its id is null.
  expect(await listen(importOne)).toEqual(['CalendarExternalEvent updated null studio'])
})

test('who reads the same report at the same time shares one question, and may leave alone', async () => {
  answer = () => ({ open: 3 })
  const leaving = new AbortController()
  // Both reads start before the abort, so the second joins the first one's request. Only the
  // reader with the signal is turned away; the other still gets the answer.
  const [left, stayed] = [leaving.signal, undefined].map(signal => taskAccess.getWorkReport('studio', { signal }))
  leaving.abort()
  await expect(left).rejects.toThrow('The read was cancelled')
  expect(await stayed).toEqual({ open: 3 })
  expect(sent).toHaveLength(1)
})

test('a guest of a meeting asks with the token of the call, everybody else in their own name', async () => {
  answer = () => ({})
  await assistant.prepareMeetingRepresentative('call', 'secret')
  await assistant.prepareMeetingRepresentative('call')
  expect(sent).toMatchObject([
    { url: '/assistant/meeting-representatives/public/prepare', body: { call_id: 'call', call_token: 'secret' } },
    { url: '/assistant/meeting-representatives/prepare', body: { call_id: 'call' } },
  ])
})
