import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { type LiveSocket, watchWorkspaceEvents } from '#client/core/live/watchWorkspaceEvents.ts'
import type { Watch, WatchAnswer } from '#common/core/live.ts'

beforeEach(() => {
  vi.useFakeTimers()
  return () => vi.useRealTimers()
})

/** A server that answers when the test says so. */
function connect() {
  const asked: { watch: Watch; answer: (result?: Partial<WatchAnswer>) => void }[] = []
  let announceConnection = () => {}
  const socket = {
    id: 'first',
    connected: true,
    connect: vi.fn<() => void>(),
    on: (_event: string, listener: () => void) => (announceConnection = listener),
    off: () => (announceConnection = () => {}),
    timeout: () => ({
      emit: (_event: string, watch: Watch, answer: (late: Error | null, result?: WatchAnswer) => void) =>
        asked.push({
          watch,
          answer: result => answer(result ? null : new Error(), { ok: true, isComplete: true, ...result }),
        }),
    }),
  }
  const ready: string[] = []
  const refused: string[] = []
  const page = { workspace: 'garden' }
  const watcher = watchWorkspaceEvents(socket as unknown as LiveSocket, {
    getWorkspaceId: () => page.workspace,
    onReady: workspace => ready.push(workspace),
    onRefused: workspace => refused.push(workspace),
  })
  onTestFinished(watcher.dispose)
  const reconnect = (id: string) => {
    socket.id = id
    announceConnection()
  }
  return { asked, ready, refused, page, socket, watcher, reconnect }
}

test('a refused or lost watch is asked for again until it is there, and a refusal is told once', () => {
  const { asked, ready, refused, watcher } = connect()
  watcher.watch()
  asked[0]!.answer({ ok: false })
  vi.advanceTimersByTime(2_000)
  asked[1]!.answer()
  vi.advanceTimersByTime(2_000)
  asked[2]!.answer({ ok: false })
  vi.advanceTimersByTime(2_000)
  expect(ready).toEqual([])
  expect(refused).toEqual(['garden'])
  asked[3]!.answer({})
  expect(ready).toEqual(['garden'])
  vi.advanceTimersByTime(10_000)
  expect(asked).toHaveLength(4)
})

test('who has gone to another workspace hears nothing of the one before', () => {
  const { asked, ready, page, watcher } = connect()
  watcher.watch()
  page.workspace = 'kitchen'
  watcher.watch()
  asked[1]!.answer({})
  asked[0]!.answer({})
  expect(ready).toEqual(['kitchen'])
  page.workspace = ''
  watcher.watch()
  expect(asked).toHaveLength(2)
})

test('a renewal is quiet, unless the connection is a new one or something was missed', () => {
  const { asked, ready, socket, watcher, reconnect } = connect()
  reconnect('first')
  asked[0]!.answer({})
  vi.advanceTimersByTime(30_000)
  asked[1]!.answer({})
  expect(ready).toHaveLength(1)
  socket.id = 'second'
  vi.advanceTimersByTime(30_000)
  asked[2]!.answer({})
  expect(ready).toHaveLength(2)
  vi.advanceTimersByTime(30_000)
  asked[3]!.answer({ isComplete: false })
  expect(ready).toHaveLength(3)
  socket.connected = false
  vi.advanceTimersByTime(30_000)
  expect(socket.connect).toHaveBeenCalledOnce()
  watcher.dispose()
  vi.advanceTimersByTime(90_000)
  expect(asked).toHaveLength(4)
})
