import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { presentNativeFile } from '#client/core/native/nativeFileActions.ts'

let cache: Map<string, number[]>
let shown: string[]
let mode: string

beforeEach(() => {
  cache = new Map()
  shown = []
  mode = 'native-open'
  const present = (name: string) => async (file: { uri: string; mimeType: string }) => {
    shown.push(`${name} ${file.uri.split('/').at(-1)} ${file.mimeType}`)
    return { mode }
  }
  const RiridaFiles = {
    createFolder: async () => {},
    removeFolder: async ({ path }: { path: string }) => {
      for (const file of cache.keys()) if (file.startsWith(path)) cache.delete(file)
    },
    write: async ({ path, data }: Record<string, string>) => void cache.set(path!, [atob(data!).length]),
    append: async ({ path, data }: Record<string, string>) => void cache.get(path!)!.push(atob(data!).length),
    exists: async ({ path }: { path: string }) => ({ exists: cache.has(path) }),
    addressOf: async ({ path }: { path: string }) => ({ address: `file:///${path}` }),
    open: present('open'),
    save: present('save'),
  }
  vi.stubGlobal('riridaShell', { platform: 'ios', plugins: { RiridaFiles } })
})
afterEach(() => vi.unstubAllGlobals())

test('a phone gets a file piece by piece, and opens the same one again without it', async () => {
  const seen: number[] = []
  const file = {
    blob: new Blob([new Uint8Array(1_048_577)], { type: 'application/pdf' }),
    fileName: 'plan.pdf',
    cacheKey: 'plan',
    onProgress: (bytes: number) => seen.push(bytes),
  }
  await presentNativeFile('open', file)
  await presentNativeFile('open', file)
  expect([...cache.values()]).toEqual([[524_288, 524_288, 1]])
  expect(seen).toEqual([524_288, 1_048_576, 1_048_577])
  expect(shown).toEqual(['open plan.pdf application/pdf', 'open plan.pdf application/pdf'])
})

test('nothing stays in the cache that nobody needs', async () => {
  mode = 'native-save'
  await presentNativeFile('save', { blob: new Blob([]), fileName: 'empty.txt' })
  expect([shown, cache.size]).toEqual([['save empty.txt '], 0])
  const signal = AbortSignal.abort()
  const given = { blob: new Blob(['Bread']), fileName: 'a.txt', signal }
  expect(await presentNativeFile('save', given)).toEqual({ mode: 'cancelled' })
  await expect(presentNativeFile('save', { url: 'http://x.org/a', fileName: 'a' })).rejects.toThrow('HTTPS')
  expect([shown.length, cache.size]).toEqual([1, 0])
})
