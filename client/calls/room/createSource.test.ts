import { expect, onTestFinished, test, vi } from 'vitest'
import { createSource } from '#client/calls/room/createSource.ts'

test('a microphone that stays silent after another call on the phone is taken anew', async () => {
  vi.useFakeTimers()
  onTestFinished(() => void vi.useRealTimers())
  const track = Object.assign(new EventTarget(), { muted: false, readyState: 'live', stop() {} })
  const lost = vi.fn<() => void>()
  const capture = async () => track as unknown as MediaStreamTrack
  const source = createSource({ capture, apply() {}, lost, isDevice: true })
  onTestFinished(source.close)
  await source.set(true)
  const comeBack = () => document.dispatchEvent(new Event('visibilitychange'))

  track.muted = true
  comeBack()
  track.muted = false // the phone gives it back by itself
  vi.runAllTimers()
  expect(lost).not.toHaveBeenCalled()
  track.muted = true
  comeBack()
  vi.runAllTimers()
  expect(lost).toHaveBeenCalledOnce()
})
