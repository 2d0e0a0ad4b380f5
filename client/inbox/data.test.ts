import { afterEach, beforeEach, expect, test } from 'vitest'
import type { EntityChangeEvent } from '#client/core/data/changes.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import { RequestError } from '#client/core/http/RequestError.ts'
import type { PreparedRequest } from '#client/core/http/sendByBrowser.ts'
import { changeInboxItemStatus } from '#client/inbox/data.ts'

/** What the server knows, by id. Without any it refuses everything. */
let stored: Record<string, string>
let heard: string[]
const { transport } = httpClient

function hear({ detail: { id, phase, record } }: CustomEvent<EntityChangeEvent>) {
  heard.push(`${id} ${phase} ${(record as { status?: string } | null)?.status}`)
}

beforeEach(() => {
  heard = []
  httpClient.transport = async (config: PreparedRequest) => {
    const respond = (status: number, data: unknown) => ({ status, data })
    const id = config.url!.split('/').at(-1)!
    if (config.method === 'GET' && id in stored) return respond(200, { id, status: stored[id] })
    if (config.method === 'GET' || !Object.keys(stored).length)
      throw new RequestError('Refused', 'ERR_BAD_REQUEST', config, respond(403, {}))
    const { item_ids } = JSON.parse(config.data) as { item_ids: string[] }
    return respond(200, {
      data: { items: item_ids.filter(each => each in stored).map(each => ({ id: each, status: 'READ' })) },
    })
  }
  window.addEventListener('ririda:entity-changed', hear)
})
afterEach(() => {
  httpClient.transport = transport
  window.removeEventListener('ririda:entity-changed', hear)
})

test('several notifications change at once, and the one that is gone is read again', async () => {
  stored = { one: 'UNREAD' }
  const change = changeInboxItemStatus(['one', 'two'], 'mark_all_read')
  expect(heard).toEqual(['one optimistic READ', 'two optimistic READ'])
  await expect(change).rejects.toThrow('Inbox change could not be confirmed')
  expect(heard.slice(2)).toEqual(expect.arrayContaining(['one confirmed READ', 'two refresh undefined']))
})

test('what the server refuses comes back', async () => {
  stored = {}
  await expect(changeInboxItemStatus(['one'], 'clear')).rejects.toThrow('Refused')
  expect(heard).toEqual(['one optimistic CLEARED', 'one refresh undefined'])
  heard = []
  await changeInboxItemStatus([], 'clear')
  expect(heard).toEqual([])
})
