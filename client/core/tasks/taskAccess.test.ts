import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { RequestError } from '#client/core/http/RequestError.ts'
import type { PreparedRequest } from '#client/core/http/sendByBrowser.ts'
import { taskAccess } from '#client/core/tasks/taskAccess.ts'

const { transport } = httpClient

/** What a request gets: a body, or a status that refuses it (0: no answer comes). */
let answer: (request: { url: string; params: Record<string, unknown>; body: Record<string, unknown> }) => unknown
let sent: { url: string; params: object; body: object }[]

beforeEach(() => {
  vi.useFakeTimers()
  sent = []
  httpClient.transport = async (config: PreparedRequest) => {
    const request = { url: config.url!, params: { ...config.params }, body: config.data ? JSON.parse(config.data) : {} }
    sent.push(request)
    const data = answer(request)
    if (typeof data !== 'number') return { status: 200, data }
    const response = data ? { status: data, data: {} } : undefined
    throw new RequestError(`Refused with ${data}`, 'ERR', config, response)
  }
})
afterEach(() => {
  httpClient.transport = transport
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
  const asked = taskAccess.checkUserAccess('7', ' Bea@Example.com ', { reason: 'assigned' }).catch(String)
  await vi.advanceTimersByTimeAsync(350)
  expect(await asked).toContain(`Refused with ${status}`)
  expect(sent).toHaveLength(times)
  expect(sent[0]).toMatchObject({
    url: '/entities/Task/7/access-check',
    body: { user_email: 'bea@example.com', reason: 'assigned' },
  })
})

test('many references are asked for in parts, and come in their order', async () => {
  answer = ({ body }) => (body.ids as string[]).map(id => ({ id }))
  const ids = Array.from({ length: 250 }, (_, index) => `task-${index}`)
  expect((await taskAccess.getReferences(ids)).map(({ id }) => id)).toEqual(ids)
  expect(sent).toHaveLength(3)
})

test('a link that becomes a dependency shows as one before the server has answered', async () => {
  const heard: string[] = []
  const hear = ({ detail }: WindowEventMap['ririda:entity-changed']) =>
    void heard.push(`${detail.phase}: ${detail.entity} ${detail.action}`)
  window.addEventListener('ririda:entity-changed', hear)
  answer = () => {
    expect(heard).toEqual(['optimistic: Relationship deleted', 'optimistic: Dependency created'])
    return { id: 'new' }
  }
  const task = { id: '7', workspace_id: 'studio' }
  await taskAccess.saveRelationship(task, '8', 'WAITING_ON', { id: 'old', mode: 'RELATED' })
  window.removeEventListener('ririda:entity-changed', hear)
  expect(heard).toContain('confirmed: Dependency created')
})

test('a question about nothing asks nobody', async () => {
  expect(await taskAccess.getSubtaskSummary('')).toEqual({ count: 0, direct_count: 0 })
  expect(await taskAccess.checkUserAccess('7', ' ')).toEqual({ hasAccess: false })
  await expect(taskAccess.getCapabilities(' ')).rejects.toThrow('Task capabilities require a task id')
  expect(sent).toEqual([])
})
