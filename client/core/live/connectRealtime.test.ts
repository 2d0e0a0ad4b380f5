import type { io } from 'socket.io-client'
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest'
import { entityRestClient } from '#client/core/data/entityRestClient.ts'
import { askForWorkspaces } from '#client/core/data/firstWorkspaces.ts'
import { workspaces } from '#client/core/data/workspaces.ts'
import { httpClient } from '#client/core/http/httpClient.ts'
import { gaveUp, unanswered } from '#client/core/http/RequestError.ts'
import { connectRealtime } from '#client/core/live/connectRealtime.ts'
import { setActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { rememberSessionUser } from '#client/core/session/sessionUser.ts'
import type { Account } from '#common/account/session.ts'
import type { Watch, WatchAnswer } from '#common/core/live.ts'

let network: 'answers' | 'fails' | 'hangs'
let answersInMs = 0
let name = ''
let id = ''
/** Later in each test: what is kept of a moment would else lie ahead of the next one. */
let beginning = Date.now()

beforeEach(() => {
  vi.useFakeTimers({ now: (beginning += 3_600_000) })
  rememberSessionUser({ id: 'ada', email: 'ada@example.com' } as Account)
  setActiveWorkspaceId('harbour')
  network = 'answers'
  answersInMs = 0
  id = crypto.randomUUID() // a read that still hangs would take in those of the next test
  const { transport } = httpClient
  httpClient.transport = config =>
    new Promise((resolve, reject) => {
      config.signal?.addEventListener('abort', () => reject(gaveUp()))
      const data = config.url === '/workspaces' ? [{ id, name }] : { id, name }
      if (network === 'answers' && answersInMs) setTimeout(resolve, answersInMs, { status: 200, data })
      else if (network === 'answers') resolve({ status: 200, data })
      else setTimeout(() => reject(unanswered()), network === 'fails' ? 0 : config.timeout)
    })
  return () => {
    httpClient.transport = transport
    vi.useRealTimers()
  }
})

const readList = () => entityRestClient.get('List', id, { fresh: true })

/** A page with a live connection, which the test loses and finds again. */
function openPage() {
  const listeners = new Map<string, (() => void)[]>()
  const watched: Watch[] = []
  const socket = {
    id: 'socket',
    connected: false,
    on: (event: string, listener: () => void) => listeners.set(event, [...(listeners.get(event) ?? []), listener]),
    off() {},
    connect() {},
    disconnect() {},
    timeout: () => ({
      emit(_: string, watch: Watch, answer: (late: null, result: WatchAnswer) => void) {
        watched.push(watch)
        answer(null, { ok: true, position: 'now', isComplete: watch.since !== undefined })
      },
    }),
  }
  const become = (event: 'connect' | 'disconnect') => {
    socket.connected = event === 'connect'
    for (const listener of listeners.get(event) ?? []) listener()
  }
  const heard: boolean[] = []
  const hear = ({ detail }: WindowEventMap['ririda:realtime-connected']) => heard.push(detail.isComplete)
  window.addEventListener('ririda:realtime-connected', hear)
  const stop = connectRealtime(undefined, (() => socket) as unknown as typeof io)
  onTestFinished(() => {
    stop()
    window.removeEventListener('ririda:realtime-connected', hear)
  })
  become('connect')
  return { become, heard }
}

test.each([
  ['the live connection stands again', (become: (event: 'connect') => void) => become('connect')],
  ['the device has a network again', () => window.dispatchEvent(new Event('online'))],
])('what hung on a lost connection is asked for again as soon as %s', async (_, comeBack) => {
  name = 'Boats'
  await readList()
  const { become } = openPage()
  network = 'hangs'
  const shown = vi.fn<(name?: string) => void>()
  void readList().then(list => shown(list.name))
  await vi.advanceTimersByTimeAsync(30_000)
  become('disconnect')
  name = 'Sold boats'
  network = 'fails' // the first moment of a network
  comeBack(become)
  await vi.advanceTimersByTimeAsync(500)
  network = 'answers'
  await vi.advanceTimersByTimeAsync(1_000)
  expect(shown).toHaveBeenCalledExactlyOnceWith('Sold boats')
})

test('so are the workspaces, which a page asks for before anything else', async () => {
  const { become } = openPage()
  network = 'hangs'
  askForWorkspaces()
  const shown = vi.fn<(names: string[]) => void>()
  void workspaces.list().then(list => shown(list.map(each => each.name)))
  await vi.advanceTimersByTimeAsync(30_000)
  become('disconnect')
  network = 'answers'
  name = 'Harbour'
  become('connect')
  await vi.advanceTimersByTimeAsync(0)
  expect(shown).toHaveBeenCalledExactlyOnceWith(['Harbour'])
})

test('a slow answer arrives although the live connection breaks off every few seconds', async () => {
  const { become } = openPage()
  answersInMs = 8_000
  const shown = vi.fn<() => void>()
  void readList().then(shown)
  for (const _ of [1, 2, 3, 4]) {
    await vi.advanceTimersByTimeAsync(3_000)
    become('disconnect')
    become('connect')
  }
  expect(shown).toHaveBeenCalledOnce()
})

test('an older answer has the page read everything again once the connection is back, and never while it stands', async () => {
  await readList()
  const { become, heard } = openPage()
  network = 'fails'
  void readList()
  await vi.advanceTimersByTimeAsync(90_000)
  expect(heard).toEqual([true])
  become('disconnect')
  become('connect')
  expect(heard).toEqual([true, false])
  await vi.advanceTimersByTimeAsync(90_000)
  expect(heard).toEqual([true, false])
})

test('what has been read again stays read when the connection is lost for a moment', async () => {
  await readList()
  const { become, heard } = openPage()
  become('disconnect')
  network = 'fails'
  void readList()
  await vi.advanceTimersByTimeAsync(30_000)
  window.dispatchEvent(new Event('online')) // of a network that does not lead to the server yet
  void readList()
  await vi.advanceTimersByTimeAsync(30_000)
  become('connect')
  become('disconnect')
  become('connect')
  expect(heard).toEqual([true, false, true])
})
