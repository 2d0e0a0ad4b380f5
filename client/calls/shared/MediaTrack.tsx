import { type SyntheticEvent, useEffect, useRef, useSyncExternalStore } from 'react'
import { speaker } from '#client/calls/media/chosenDevices.ts'
import { setAudioOutputDevice } from '#client/core/media/devices.ts'

/** Plays what arrives from somebody. */
export function MediaSound({ track }: { track: MediaStreamTrack }) {
  const element = useRef<HTMLAudioElement>(null)
  const output = useSyncExternalStore(speaker.subscribe, speaker.get)
  useEffect(() => play(element.current!, track), [track])
  useEffect(() => {
    setAudioOutputDevice(element.current!, output).then(
      used => used === output || speaker.set(''), // it was unplugged
      () => speaker.set(''),
    )
  }, [output])
  // oxlint-disable-next-line jsx-a11y/media-has-caption -- it is somebody who speaks right now
  return <audio ref={element} autoPlay />
}

interface MediaPictureProps {
  track: MediaStreamTrack
  isMirrored?: boolean
  /** Hears the width of the picture by its height, also when somebody turns their phone. */
  onShape?: (shape: number) => void
}

/** Shows a camera or a screen. Their sound comes by itself. */
export function MediaPicture({ track, isMirrored, onShape }: MediaPictureProps) {
  const element = useRef<HTMLVideoElement>(null)
  useEffect(() => play(element.current!, track), [track])
  const measure = ({ currentTarget: { videoWidth, videoHeight } }: SyntheticEvent<HTMLVideoElement>) =>
    videoHeight && onShape?.(videoWidth / videoHeight)
  return <video ref={element} autoPlay playsInline muted data-mirrored={isMirrored} onResize={measure} />
}

function play(element: HTMLMediaElement, track: MediaStreamTrack) {
  element.srcObject = new MediaStream([track])
  const start = () => void element.play().catch(() => {}) // until the person has touched the page, it stays silent
  start()
  const signals = new AbortController()
  const { signal } = signals
  for (const touch of ['pointerdown', 'keydown', 'focus'])
    window.addEventListener(touch, start, { signal, capture: true })
  element.addEventListener('pause', () => document.hidden || start(), { signal })
  return () => {
    signals.abort()
    element.srcObject = null
  }
}
