import { useEffect, useRef } from 'react'

/** Plays what arrives from somebody. */
export function MediaSound({ track }: { track: MediaStreamTrack }) {
  const element = useRef<HTMLAudioElement>(null)
  useEffect(() => play(element.current!, track), [track])
  // oxlint-disable-next-line jsx-a11y/media-has-caption -- it is somebody who speaks right now
  return <audio ref={element} autoPlay />
}

/** Shows a camera or a screen. Their sound comes by itself. */
export function MediaPicture({ track, isMirrored }: { track: MediaStreamTrack; isMirrored?: boolean }) {
  const element = useRef<HTMLVideoElement>(null)
  useEffect(() => play(element.current!, track), [track])
  return <video ref={element} autoPlay playsInline muted data-mirrored={isMirrored} />
}

function play(element: HTMLMediaElement, track: MediaStreamTrack) {
  element.srcObject = new MediaStream([track])
  element.play().catch(() => {}) // it begins with the next touch
  return () => void (element.srcObject = null)
}
