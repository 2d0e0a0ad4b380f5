import { useEffect, useState } from 'react'
import { cameraConstraints, microphoneConstraints } from '#client/calls/media/capture.ts'
import { followSpeakers } from '#client/calls/media/createSpeakers.ts'
import { createSource } from '#client/calls/room/createSource.ts'
import { captureDevice } from '#client/core/media/capture.ts'
import { type DeviceLists, groupMediaDevices, listDevices } from '#client/core/media/devices.ts'

const capture = {
  microphone: (device: string) => ({ audio: microphoneConstraints(device) }),
  camera: (device: string) => ({ video: cameraConstraints(0, device) }),
}
type Kind = keyof typeof capture
/** Every new one is tried, also if it says the same as the one before. */
interface Wish {
  isOn: boolean
  device: string
}

/** Takes hold of one device for as long as somebody tries it. */
function useTrial(kind: Kind, wish: Wish, onCaptured: () => void) {
  const [track, setTrack] = useState<MediaStreamTrack | null>(null)
  const [problem, setProblem] = useState<'refused' | 'late' | 'failed'>()
  const [source] = useState(() => {
    const own = createSource({
      capture: (device, signal) => captureDevice(capture[kind], device, signal),
      apply: setTrack,
      isDevice: true,
      // It was unplugged: another one may be there.
      lost: () => {
        setTrack(null)
        own.set(true).catch(() => setProblem('failed'))
      },
    })
    return own
  })
  useEffect(() => {
    const { isOn, device } = wish
    source.set(isOn, device).then(
      isDone => {
        if (!isDone) return
        setProblem(undefined)
        if (isOn) onCaptured()
      },
      ({ name }: Error) =>
        setProblem(name === 'NotAllowedError' ? 'refused' : name === 'TimeoutError' ? 'late' : 'failed'),
    )
  }, [source, wish, onCaptured])
  useEffect(() => source.close, [source])
  return { track, problem: wish.isOn ? problem : undefined }
}

/** Microphone and camera before a call, as the others will hear and see somebody. */
export function usePreview(wishes: Record<Kind, Wish>) {
  const [devices, setDevices] = useState<DeviceLists>(() => groupMediaDevices([]))
  // Browsers name devices only once the person has let them be used.
  const [look] = useState(() => () => void listDevices().then(setDevices))
  const microphone = useTrial('microphone', wishes.microphone, look)
  const camera = useTrial('camera', wishes.camera, look)
  useEffect(() => {
    look()
    navigator.mediaDevices?.addEventListener('devicechange', look)
    return () => navigator.mediaDevices?.removeEventListener('devicechange', look)
  }, [look])

  const [isHeard, setIsHeard] = useState(false)
  const { track } = microphone
  useEffect(() => {
    if (track)
      return followSpeakers(
        () => [{ id: 'me', track }],
        ({ speaking }) => setIsHeard(speaking.size > 0),
      )
  }, [track])
  return { devices, microphone, camera, isHeard: !!track && isHeard }
}
