import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { fileHost } from '#client/files/saved/fileHost.ts'
import { saveAttachmentFile } from '#client/files/saved/saveAttachmentFile.ts'
import { fileActivity } from '#client/files/shared/saved/fileActivity.ts'
import { findSavedFile, rememberOriginalFile } from '#client/files/shared/saved/savedFiles.ts'

const address = '/api/uploads/platform/' + 'a'.repeat(64)
const server = vi.fn<typeof fetch>()
let place: { written: string[]; state: string }

beforeEach(() => {
  place = { written: [], state: 'open' }
  vi.stubGlobal('fetch', server)
  const writer = {
    write: async (piece: Uint8Array) => void place.written.push(new TextDecoder().decode(piece)),
    close: async () => void (place.state = 'closed'),
    abort: async () => void (place.state = 'aborted'),
  }
  const file = { createWritable: async () => writer, getFile: async () => new File(['Bread'], 'a') }
  vi.stubGlobal('showSaveFilePicker', async () => file)
})
afterEach(() => {
  server.mockReset()
  vi.unstubAllGlobals()
})

test.each([
  ['a whole file', 200, { 'content-length': '5' }, 'closed'],
  ['a packed one, whose length says nothing', 200, { 'content-length': '3', 'content-encoding': 'gzip' }, 'closed'],
  ['a part that is the whole', 206, { 'content-range': 'bytes 0-4/5' }, 'closed'],
  ['one that breaks off', 200, { 'content-length': '6' }, 'aborted'],
  ['a part of it', 206, { 'content-range': 'bytes 0-4/10' }, 'open'],
])('%s is saved only with every byte', async (_, status, headers, state) => {
  server.mockResolvedValue(new Response('Bread', { status, headers: headers as HeadersInit }))
  const result = await saveAttachmentFile(address, 'a.txt', { usePicker: true }).catch(({ message }) => message)
  expect([result, place.state]).toEqual([state === 'closed' || 'Download was incomplete. Try again.', state])
})

test('whoever chooses no place asks the server for nothing', async () => {
  vi.stubGlobal('showSaveFilePicker', () => Promise.reject(new DOMException('', 'AbortError')))
  expect(await saveAttachmentFile(address, 'a.txt', { usePicker: true })).toBe(false)
  expect(server).not.toHaveBeenCalled()
})

test('what was sent from here is still here, until it is deleted', async () => {
  const file = new File(['Bread'], 'a.txt')
  await rememberOriginalFile(address, 'a.txt', file)
  expect(await findSavedFile(address, 'a.txt')).toEqual({ isOriginal: true, content: file })
  expect(await findSavedFile(address, 'b.txt')).toBeNull()
  const gone = { arrayBuffer: () => Promise.reject(new DOMException('', 'NotFoundError')) }
  vi.spyOn(file, 'slice').mockReturnValue(gone as unknown as Blob)
  const heard = vi.fn<(event: WindowEventMap['ririda:chat-file-saved']) => void>()
  window.addEventListener('ririda:chat-file-saved', heard, { once: true })
  expect(await findSavedFile(address, 'a.txt')).toBeNull()
  expect(heard.mock.calls[0]![0].detail).toEqual({ href: address, name: 'a.txt', missing: true })
})

test('a file plays in several places at once, and is saved only while it does not', () => {
  const [one, other, saver] = [fileActivity('a'), fileActivity('a'), fileActivity('a')]
  const phases: string[] = []
  const stop = one.subscribe(() => phases.push(one.current()))
  expect([one.begin('playback'), other.begin('playback'), saver.begin('download')]).toEqual([true, true, false])
  one.end()
  other.end('download')
  expect(saver.begin('download')).toBe(false)
  other.end('playback')
  expect([saver.begin('download'), one.begin('playback'), saver.begin('download')]).toEqual([true, false, false])
  saver.end()
  stop()
  expect(phases).toEqual(['playback', 'idle', 'download', 'idle'])
})

test('the application for Windows begins a download when it is ready, and says what has failed', async () => {
  const host = Object.assign(new EventTarget(), {
    postMessage(text: string) {
      const { type, requestId, method, id } = JSON.parse(text)
      const answer = (data: object) =>
        host.dispatchEvent(new MessageEvent('message', { data: { type, requestId, ...data } }))
      if (method === 'save') answer({ ready: true })
      queueMicrotask(() => answer(id === 'lost' ? { error: 'It is gone' } : { result: true }))
    },
  })
  vi.stubGlobal('chrome', { webview: host })
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('Browser RiridaSavedFiles/1')
  const clicked = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(() => {})
  const windows = fileHost()!
  expect(await windows.save('1', new Blob(['Bread']), 'a.txt')).toBe(true)
  expect(clicked).toHaveBeenCalledOnce()
  await expect(windows.open('lost')).rejects.toThrow('It is gone')
  expect(await windows.rememberOriginal('1', new File([], 'a'))).toBe(false)
  vi.restoreAllMocks()
})
