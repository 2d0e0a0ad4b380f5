import { afterEach, expect, test, vi } from 'vitest'
import { openMediaDevice } from '#client/clips/recorder/openMediaDevice.ts'

afterEach(() => vi.unstubAllGlobals())

const streamOf = (kind: string) => ({ getTracks: () => [{ kind, readyState: 'live', stop() {} }] })

/** A browser in which the device fails as `failures` say, one after the other. Answers what it was asked for. */
function openBrowser(failures: string[], host = {}) {
  const asked: MediaStreamConstraints[] = []
  const getUserMedia = async (constraints: MediaStreamConstraints) => {
    asked.push(constraints)
    const name = failures.shift()
    if (name) throw new DOMException('', name)
    return streamOf(constraints.audio ? 'audio' : 'video')
  }
  vi.stubGlobal('navigator', { userAgent: 'Windows', mediaDevices: { getUserMedia } })
  vi.stubGlobal('chrome', host)
  return asked
}

test('the usual microphone takes the place of one that is gone, and no other failure is hidden', async () => {
  const asked = openBrowser(['OverconstrainedError'])
  expect(await openMediaDevice('microphone', 'headset')).toMatchObject({ deviceId: 'default' })
  expect(asked).toEqual([{ audio: { deviceId: { exact: 'headset' } } }, { audio: true }])
  openBrowser(['NotAllowedError'])
  await expect(openMediaDevice('camera', 'webcam')).rejects.toMatchObject({ name: 'NotAllowedError' })
})

test('within the Windows application, a microphone that others use opens without what improves its sound', async () => {
  const asked = openBrowser(['NotReadableError'], { webview: new EventTarget() })
  await openMediaDevice('microphone', 'default')
  expect(asked[1]).toEqual({ audio: { echoCancellation: false, noiseSuppression: false, autoGainControl: false } })
})
