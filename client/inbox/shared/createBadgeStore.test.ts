import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { dispatchAppEvent, publishEntityChange } from '#client/core/data/changes.ts'
import { createBadgeStore } from '#client/inbox/shared/createBadgeStore.ts'
import type { ConversationBadge, News } from '#common/inbox/badges.ts'

const red: ConversationBadge = { count: 2, tone: 'danger', mode: 'all', workspace_id: 'studio' }
const quiet: ConversationBadge = { count: 9, tone: 'neutral', mode: 'none', workspace_id: 'studio' }

let server: News
let readings = 0
const read = vi.fn<() => Promise<News>>(async () => {
  readings++
  return structuredClone(server)
})
let store: ReturnType<typeof createBadgeStore>
let stop = () => {}

beforeEach(async () => {
  vi.useFakeTimers()
  readings = 0
  server = { inbox: { one: 'studio', two: 'office' }, conversations: { garden: red, noise: quiet } }
  store = createBadgeStore(read)
  stop = store.subscribe(() => {})
  await vi.advanceTimersByTimeAsync(1000)
})
afterEach(() => {
  stop()
  vi.useRealTimers()
})

const shown = () => {
  const { inbox, chat, conversations } = store.getSnapshot()
  return { inbox, chat, conversations: Object.keys(conversations) }
}

test('one reading tells all badges, and red conversations count', () => {
  expect(readings).toBe(1)
  expect(shown()).toEqual({ inbox: 2, chat: 1, conversations: ['garden', 'noise'] })
  expect(store.getSnapshot().workspaces).toEqual({ studio: { inbox: 1, chat: 1 }, office: { inbox: 1, chat: 0 } })
})

test('what the person reads goes at once, and stays away while the server still answers the old state', async () => {
  dispatchAppEvent('ririda:chat-channels-changed', change('optimistic'))
  publishEntityChange('InboxItem', 'updated', { id: 'one', status: 'READ' } as never, 'optimistic', 'm')
  expect(shown()).toEqual({ inbox: 1, chat: 0, conversations: ['noise'] })
  window.dispatchEvent(new Event('focus')) // a reading that began before the change has arrived
  await vi.advanceTimersByTimeAsync(1000)
  expect(shown()).toMatchObject({ inbox: 1, chat: 0 })

  server = { inbox: { two: null }, conversations: { garden: { ...red, count: 1 } } } // and somebody wrote again
  dispatchAppEvent('ririda:chat-channels-changed', change('confirmed'))
  await vi.advanceTimersByTimeAsync(1000)
  expect(shown()).toEqual({ inbox: 1, chat: 1, conversations: ['garden'] })
})

test('a refused change comes back', () => {
  dispatchAppEvent('ririda:chat-channels-changed', change('optimistic'))
  dispatchAppEvent('ririda:chat-channels-changed', change('rollback'))
  expect(shown().chat).toBe(1)
})

test('however many messages arrive, one reading follows and unchanged rows stay as they are', async () => {
  const { conversations } = store.getSnapshot()
  for (let message = 0; message < 50; message++)
    dispatchAppEvent('ririda:entity-changed', {
      entity: 'ChatChannel' as never,
      action: 'updated',
      id: 'garden',
      record: null,
      workspaceId: 'studio',
    })
  await vi.advanceTimersByTimeAsync(1000)
  expect(readings).toBe(3) // the first message at once, the others together
  expect(store.getSnapshot().conversations.garden).toBe(conversations.garden)
})

test('a failed reading keeps the numbers', async () => {
  read.mockRejectedValueOnce(new Error('No connection'))
  window.dispatchEvent(new Event('online'))
  await vi.advanceTimersByTimeAsync(1000)
  expect(shown().inbox).toBe(2)
})

const change = (phase: 'optimistic' | 'confirmed' | 'rollback') => ({
  action: 'mark_read',
  channelId: 'garden',
  workspaceId: null,
  phase,
})
