import { afterEach, expect, test, vi } from 'vitest'
import { createPermissionPrompter } from '#client/core/native/createPermissionPrompter.ts'
import { guardGetUserMedia } from '#client/core/native/guardGetUserMedia.ts'
import {
  getNativeCallSnapshot,
  publishNativeCallSnapshot,
  subscribeNativeCallSnapshot,
} from '#client/core/native/nativeCalls.ts'

afterEach(() => {
  publishNativeCallSnapshot()
  vi.unstubAllGlobals()
})

test('the page follows the call of the phone, but not one that the phone has dropped', async () => {
  const phases: string[] = []
  const stop = subscribeNativeCallSnapshot(({ phase }) => phases.push(phase))
  const call = { callId: 'standup', ringId: 'ring-1', audioActive: false }
  publishNativeCallSnapshot({ ...call, phase: 'ringing' })
  publishNativeCallSnapshot({ phase: 'idle', audioActive: false, filteredCallIds: ['ring-1'] })
  publishNativeCallSnapshot({ ...call, phase: 'ringing' })
  expect(getNativeCallSnapshot().phase).toBe('idle')
  publishNativeCallSnapshot({ ...call, phase: 'ending' })
  publishNativeCallSnapshot({ ...call, ringId: 'ring-2', phase: 'ringing' })
  expect(phases).toEqual(['ringing', 'idle', 'ending', 'ringing'])
  stop()
})

test('the phone is asked once before the page gets the camera, and the page hears a clear no', async () => {
  const stream = {} as MediaStream
  const getUserMedia = async () => stream
  const devices = { getUserMedia } as Pick<MediaDevices, 'getUserMedia'>
  let granted = true
  const ask = vi.fn<(use: object) => Promise<{ granted: boolean }>>(async () => ({ granted }))
  const restore = guardGetUserMedia(devices, ask)
  const constraints = { video: { width: 640 } }
  const streams = [devices.getUserMedia(constraints), devices.getUserMedia({ video: true })]
  expect(await Promise.all(streams)).toEqual([stream, stream])
  expect(ask.mock.calls).toEqual([[{ audio: false, video: true }]])
  granted = false
  await expect(devices.getUserMedia({ audio: true })).rejects.toMatchObject({ name: 'NotAllowedError' })
  restore()
  expect(devices.getUserMedia).toBe(getUserMedia)
})

test('permissions are asked for one by one, once each, and never during a call', async () => {
  const asked: string[] = []
  let isCalling = false
  const permission = (name: string, state = 'prompt', request = async () => {}) => ({
    name,
    check: async () => state,
    request: () => {
      asked.push(name)
      return request()
    },
  })
  const onError = vi.fn<(name: string, error: unknown) => void>()
  const prompter = createPermissionPrompter({
    isActive: async () => true,
    isCalling: () => isCalling,
    onError,
    permissions: [
      permission('decided', 'denied'),
      permission('broken', 'prompt', () => Promise.reject(new Error('no'))),
      permission('microphone', 'prompt', async () => void (isCalling = true)), // it rings
      permission('camera'),
    ],
  })
  await prompter.request()
  expect(asked).toEqual(['broken', 'microphone'])
  isCalling = false
  await Promise.all([prompter.request(), prompter.request()])
  expect(asked.filter(name => name !== 'broken')).toEqual(['microphone', 'camera'])
  expect(onError).toHaveBeenCalledWith('broken', expect.any(Error))
  prompter.dispose()
  await prompter.request()
  expect(asked.filter(name => name === 'camera')).toHaveLength(1)
})
