import { useEffect, useState } from 'react'
import { cameraConstraints, captureUserMedia, microphoneConstraints } from '#client/calls/media/capture.ts'
import { followSpeakers } from '#client/calls/media/createSpeakers.ts'
import { type DeviceLists, groupMediaDevices, listDevices } from '#client/calls/media/devices.ts'
import { createSource } from '#client/calls/room/createSource.ts'

const capture = {
  microphone: (device: string) => ({ audio: microphoneConstraints(device) }),
  camera: (device: string) => ({ video: cameraConstraints(0, device) }),
}
type Kind = keyof typeof capture

/** Takes hold of one device for as long as somebody tries it. */
function useTrial(kind: Kind, isOn: boolean, device: string, onCaptured: () => void) {
  const [track, setTrack] = useState<MediaStreamTrack | null>(null)
  const [problem, setProblem] = useState<'refused' | 'failed'>()
  const [source] = useState(() =>
    createSource({
      capture: async (device, signal) => (await captureUserMedia(capture[kind](device), { signal })).getTracks()[0]!,
      apply: setTrack,
      lost: () => {
        setTrack(null)
        setProblem('failed')
      },
    }),
  )
  useEffect(() => {
    source.set(isOn, device).then(
      isDone => {
        if (!isDone) return
        setProblem(undefined)
        if (isOn) onCaptured()
      },
      ({ name }: Error) => setProblem(name === 'NotAllowedError' ? 'refused' : 'failed'),
    )
  }, [source, isOn, device, onCaptured])
  useEffect(() => source.close, [source])
  return { track, problem: isOn ? problem : undefined }
}

/** Microphone and camera before a call, as the others will hear and see somebody. */
export function usePreview(wishes: Record<Kind, { isOn: boolean; device: string }>) {
  const [devices, setDevices] = useState<DeviceLists>(() => groupMediaDevices([]))
  // Browsers name devices only once the person has let them be used.
  const [look] = useState(() => () => void listDevices().then(setDevices))
  const microphone = useTrial('microphone', wishes.microphone.isOn, wishes.microphone.device, look)
  const camera = useTrial('camera', wishes.camera.isOn, wishes.camera.device, look)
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
