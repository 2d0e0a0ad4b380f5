import { afterEach, expect, test, vi } from 'vitest'
import { incomingShareBridge, readNativeFiles } from '#client/core/shares/shareBridge.ts'

afterEach(() => {
  vi.unstubAllGlobals()
  vi.useRealTimers()
})

const chunk = 524_288
const share = { id: '1', text: '', files: [{ name: 'film.mp4', size: 2 * chunk + 1, type: 'video/mp4' }] }

test('a shared file is read piece by piece, and not taken for whole when one is too short', async () => {
  const offsets: number[] = []
  const read = (missing: number) => async (piece: { offset: number }) => {
    offsets.push(piece.offset)
    return { data: btoa('a'.repeat(Math.min(chunk, share.files[0]!.size - piece.offset) - missing)) }
  }
  const [file] = await readNativeFiles(share, { read: read(0) })
  expect(offsets).toEqual([0, chunk, 2 * chunk])
  expect(file).toMatchObject({ name: 'film.mp4', size: 2 * chunk + 1, type: 'video/mp4' })
  await expect(readNativeFiles(share, { read: read(1) })).rejects.toThrow('Shared file is incomplete')
})

test('the desktop shell of Windows answers by messages, and nobody waits forever for one', async () => {
  vi.useFakeTimers()
  const host = Object.assign(new EventTarget(), {
    postMessage: (message: string) => void asked.push(JSON.parse(message)),
  })
  const asked: { requestId: string; method: string }[] = []
  const say = (data: object) => host.dispatchEvent(new MessageEvent('message', { data }))
  vi.stubGlobal('chrome', { webview: host })
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('Ririda RiridaDesktopFiles/2')
  const bridge = incomingShareBridge()!
  const listed = bridge.list({})
  const type = 'ririda-incoming-share'
  say({ type, requestId: 'another', result: 'not this' })
  say({ type, requestId: asked[0]!.requestId, result: { shares: [share] } })
  expect(await listed).toEqual({ shares: [share] })
  const forgotten = bridge.acknowledge({ id: '1' }).catch(({ message }: Error) => message)
  vi.advanceTimersByTime(15_000)
  expect(await forgotten).toBe('Share request timed out')
})
