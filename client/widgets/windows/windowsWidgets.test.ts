import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { WidgetCard, WidgetSnapshot } from '#client/core/native/widgetSnapshot.ts'
import { followWindowsWidgets, type WidgetScope } from '#client/widgets/windows/followWindowsWidgets.ts'

const origin = 'https://work.example.com'
const ownPage = { type: 'window', frameType: 'top-level', url: `${origin}/Inbox` }

/** What each widget shows now, and which of them the person has placed. */
let shown: Record<string, Record<string, unknown>>
let placed: string[]
let stored: Map<string, Map<string, Response>>
let listeners: Record<string, (event: object) => void>
const openWindow = vi.fn<(address: string) => Promise<void>>(async () => {})

/** Tells the worker of an event, and waits for what it does. */
async function tell(name: string, event: object) {
  let done: Promise<unknown> | undefined
  listeners[name]!({ ...event, waitUntil: (work: Promise<unknown>) => (done = work) })
  await done
}
const widget = (kind: string) => ({ widget: { definition: { tag: `ririda-${kind}` } } })

async function post(method: string, snapshot?: object | null, source = ownPage) {
  const answers: object[] = []
  const ports = [{ postMessage: (answer: object) => answers.push(answer) }]
  await tell('message', { data: { type: 'RIRIDA_WIDGETS', method, snapshot }, source, ports })
  return answers
}

const later = Date.now() + 3_600_000
function snapshotWith(card: Partial<WidgetCard>, change: Partial<WidgetSnapshot> = {}): WidgetSnapshot {
  const blank = { value: '', label: '', detail: '', secondaryValue: '', secondaryLabel: '', updated: '' }
  const whole = { title: 'Heute', warning: false, validUntil: later, path: '/MyTasks', actions: [], ...blank, ...card }
  const texts = { refresh: 'Refresh', open: 'Open' }
  const cards = { today: whole, quick: whole }
  return { version: 1, language: 'en', appearance: null, validUntil: later, ...texts, cards, ...change }
}

beforeEach(() => {
  shown = {}
  placed = ['today', 'quick']
  stored = new Map()
  listeners = {}
  vi.stubGlobal('fetch', async () => new Response('{"type":"AdaptiveCard"}'))
  const caches = {
    async open(name: string) {
      const cache = stored.get(name) ?? new Map<string, Response>()
      stored.set(name, cache)
      return {
        match: async (path: string) => cache.get(path)?.clone(),
        put: async (path: string, response: Response) => void cache.set(path, response),
        delete: async (path: string) => cache.delete(path),
      }
    },
    delete: async (name: string) => stored.delete(name),
  }
  const scope = {
    addEventListener: (name: string, listener: (event: object) => void) => (listeners[name] = listener),
    location: { origin },
    navigator: { language: 'tr-TR' },
    clients: { openWindow },
    registration: {},
    caches,
    widgets: {
      matchAll: async () => [...placed, 'foreign'].map(kind => widget(kind).widget),
      updateByTag: async (tag: string, { data }: { data: string }) => void (shown[tag] = JSON.parse(data)),
    },
  }
  followWindowsWidgets(scope as unknown as WidgetScope)
})
afterEach(() => vi.unstubAllGlobals())

test('the widgets that are placed show what the application has written, until it clears them', async () => {
  expect(await post('available')).toEqual([{ kinds: ['today', 'quick'] }])
  const actions = [
    { label: 'New task', path: '/MyTasks?widgetAction=new-task', icon: 'add' as const },
    { label: 'Elsewhere', path: '/Elsewhere', icon: 'inbox' as const },
  ]
  const snapshot = snapshotWith({ value: '4', secondaryValue: '2', warning: true, actions }, { language: 'fa' })
  const [writing, clearing] = [post('write', snapshot), post('write', null)]
  expect(await writing).toEqual([{}])
  expect(shown['ririda-today']).toMatchObject({ value: '4', tally: true, rtl: true, detailColor: 'Attention' })
  expect(shown['ririda-quick']!.actions).toMatchObject([
    { verb: 'create', primary: true, url: `${origin}/MyTasks?widgetAction=new-task` },
    { verb: 'inbox', iconUrl: `${origin}/branding/ririda-favicon-32.png` },
  ])
  await clearing
  expect(shown['ririda-today']).toMatchObject({ title: 'Bugün ve Gecikenler', value: '', hasValue: false })
})

test('figures that are too old give way to the title and a way into the application', async () => {
  await post('write', snapshotWith({ value: '4' }, { validUntil: Date.now() - 1 }))
  const actions = [{ label: 'Open', verb: 'inbox' }]
  expect(shown['ririda-today']).toMatchObject({ title: 'Heute', value: '', label: 'Refresh', actions })
})

test('neither a strange page nor a snapshot that is too long changes anything', async () => {
  await post('write', snapshotWith({ value: '4' }))
  const own = { ...ownPage }
  expect(await post('write', null, { ...own, url: 'https://evil.example.com/' })).toEqual([{ available: false }])
  expect(await post('write', null, { ...own, frameType: 'nested' })).toEqual([{ available: false }])
  expect(await post('write', snapshotWith({ value: 'x'.repeat(8192) }))).toEqual([])
  expect(shown['ririda-today']!.value).toBe('4')
})

test('a click opens its page, and with the last widget everything goes', async () => {
  await tell('widgetclick', { ...widget('today'), action: 'today' })
  await tell('widgetclick', { ...widget('today'), action: 'toString' })
  expect(openWindow.mock.calls).toEqual([[`${origin}/MyTasks?tab=today-overdue`]])
  await post('write', snapshotWith({}))
  placed = ['quick']
  await tell('widgetuninstall', widget('today'))
  expect(stored.size).toBe(1)
  await tell('widgetuninstall', widget('quick'))
  expect(stored.size).toBe(0)
})
