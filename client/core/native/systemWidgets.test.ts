/*
 * Checks the ways to the widgets in the order in which the transport tries them: the phone's
 * plugin, the `webkit` handler, then the service worker. Each way is a stubbed global that records
 * in `told` what it was sent, so a stub for an earlier way has to be gone before a later one can
 * be reached.
 */
import { afterEach, expect, test, vi } from 'vitest'
import { listSystemWidgetKinds, writeSystemWidgetSnapshot } from '#client/core/native/systemWidgets.ts'
import type { WidgetSnapshot } from '#client/core/native/widgetSnapshot.ts'

afterEach(() => vi.unstubAllGlobals())

const texts = { refresh: 'Refresh', open: 'Open' }
const snapshot: WidgetSnapshot = { version: 1, language: 'en', appearance: null, validUntil: 9, ...texts, cards: {} }

test('a phone and an Apple desktop are told the same, and a browser has no widgets', async () => {
  expect([await listSystemWidgetKinds(), await writeSystemWidgetSnapshot(snapshot)]).toEqual([[], false])

  const told: unknown[] = []
  const setSystemWidgetSnapshot = async ({ json }: { json: string }) => void told.push(json)
  const app = { hasSystemWidgets: async () => ({ kinds: ['inbox', 'strange'] }), setSystemWidgetSnapshot }
  vi.stubGlobal('riridaShell', { platform: 'ios', plugins: { RiridaApp: app } })
  // `strange` is dropped because the answer only filters the known `WIDGET_KINDS`.
  expect(await listSystemWidgetKinds()).toEqual(['inbox'])
  expect(await writeSystemWidgetSnapshot(snapshot)).toBe(true)
  // The 8192 letters fit the limit alone, but the JSON around them exceeds it, so nothing is sent
  // and `told` gets no entry.
  expect(await writeSystemWidgetSnapshot({ ...snapshot, open: 'x'.repeat(8192) })).toBe(false)
  vi.unstubAllGlobals()

  const postMessage = async ({ json }: { json: string }) => void told.push(json)
  vi.stubGlobal('webkit', { messageHandlers: { riridaWidgets: { postMessage } } })
  // Null travels as an empty text. The handler resolves with nothing, which counts as success,
  // since only `available: false` is a refusal.
  expect(await writeSystemWidgetSnapshot(null)).toBe(true)
  expect(told).toEqual([JSON.stringify(snapshot), ''])
})

test('an installed application asks its worker, and a browser only to clear', async () => {
  const told: unknown[] = []
  const active = {
    postMessage({ method, snapshot: written }: { method: string; snapshot: object | null }, [port]: [MessagePort]) {
      told.push([method, written])
      // The answer has to come through the transferred port, or the call would wait five seconds
      // and reject.
      port.postMessage(method === 'available' ? { kinds: ['quick'] } : {})
    },
  }
  vi.stubGlobal('navigator', { serviceWorker: { getRegistration: async () => ({ active }) } })
  // Outside an installed application a snapshot finds no transport, while null sets `clear` and
  // reaches the worker.
  expect([await writeSystemWidgetSnapshot(snapshot), await writeSystemWidgetSnapshot(null)]).toEqual([false, true])
  vi.stubGlobal('matchMedia', (query: string) => ({ matches: query.includes('standalone') }))
  expect(await listSystemWidgetKinds()).toEqual(['quick'])
  expect(told).toEqual([
    ['write', null],
    ['available', null],
  ])
})
