import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest'
import { createBatchLookupQueue } from '#client/core/http/createBatchLookupQueue.ts'
import { createReadCoalescer } from '#client/core/http/createReadCoalescer.ts'
import { dedupeRequest } from '#client/core/http/dedupeRequest.ts'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => void vi.useRealTimers())

describe('a write', () => {
  let sent: string[] = []
  let record = ''
  const write = (value: string) => dedupeRequest(`${record} ${value}`, async () => sent.push(value), { record })
  beforeEach(() => {
    sent = []
    record = crypto.randomUUID()
  })

  test('is sent once for a double click, and again later', async () => {
    await Promise.all([write('A'), write('A')])
    await write('A')
    expect(sent).toEqual(['A'])
    await vi.advanceTimersByTimeAsync(500)
    await write('A')
    expect(sent).toEqual(['A', 'A'])
  })

  test('is sent again when the same record was written in between', async () => {
    await write('A')
    await Promise.all([write('B'), write('A')])
    expect(sent).toEqual(['A', 'B', 'A'])
  })

  test('that failed is tried again at once', async () => {
    const start = vi.fn<() => Promise<void>>(() => Promise.reject(new Error('no')))
    for (const _ of [1, 2]) await expect(dedupeRequest('failing', start)).rejects.toThrow('no')
    expect(start).toHaveBeenCalledTimes(2)
  })
})

describe('a shared read', () => {
  test('goes on for the others when one leaves, and is aborted after the last', async () => {
    const share = createReadCoalescer()
    const signals: AbortSignal[] = []
    const read = (signal: AbortSignal) => {
      signals.push(signal)
      return new Promise<string>(resolve => setTimeout(resolve, 100, 'answer'))
    }
    const [ada, bea] = [new AbortController(), new AbortController()]
    const first = share('key', read, ada.signal)
    const second = share('key', read)
    ada.abort()
    await expect(first).rejects.toMatchObject({ name: 'AbortError', message: 'The read was cancelled' })
    await vi.advanceTimersByTimeAsync(100)
    expect(await second).toBe('answer')
    expect(signals.map(signal => signal.aborted)).toEqual([false])

    const alone = share('key', read, bea.signal)
    await vi.advanceTimersByTimeAsync(0)
    bea.abort()
    await expect(alone).rejects.toThrow('cancelled')
    expect(signals.map(signal => signal.aborted)).toEqual([false, true])
    await expect(share('key', read, bea.signal)).rejects.toThrow('cancelled')
    expect(signals).toHaveLength(2)
  })
})

describe('the queue of lookups', () => {
  test('asks for at most 100 ids at a time, and resolves every entry once', async () => {
    const sizes: number[] = []
    const resolved: Record<string, string | undefined> = {}
    const queue = createBatchLookupQueue<object, { id: number; name: string }>(
      async ids => {
        sizes.push(ids.length)
        if (sizes.length === 2) throw new Error('lost')
        return ids.map(id => ({ id: Number(id), name: `name ${id}` }))
      },
      ({ id }, record) => (resolved[id] = record?.name),
    )
    for (let id = 1; id <= 250; id++) queue.add(String(id), {})
    queue.remove('250')
    await vi.advanceTimersByTimeAsync(0)
    expect(sizes).toEqual([1, 100, 100, 48])
    expect(Object.keys(resolved)).toHaveLength(249)
    expect([resolved[1], resolved[2], resolved[249], resolved[250]]).toEqual([
      'name 1',
      undefined,
      'name 249',
      undefined,
    ])
  })
})
