import { useEffect, useEffectEvent } from 'react'
import { hangUp, switchOn } from '#client/calls/call/calls.ts'
import type { MediaRoom, MediaRoomState } from '#client/calls/room/createMediaRoom.ts'

/** Newer browsers know more of them than the standard types. */
type Action = MediaSessionAction | 'enterpictureinpicture' | 'togglemicrophone' | 'togglecamera' | 'hangup'

function answerTo(action: Action, handler: (() => void) | null) {
  try {
    navigator.mediaSession.setActionHandler(action as MediaSessionAction, handler)
  } catch {} // this browser has no such key
}

/** The keys of a headset, and those that a browser or a phone shows for a call. `float` is for whoever leaves the tab. */
export function useMediaKeys(room: MediaRoom, { media }: MediaRoomState, float: () => void) {
  const { micEnabled, cameraEnabled } = media
  const toggleMicrophone = useEffectEvent(() => void switchOn('audio', () => room.setMicrophone(!micEnabled)))
  const toggleCamera = useEffectEvent(() => void switchOn('camera', () => room.setCamera(!cameraEnabled)))
  const leaveTab = useEffectEvent(float)
  useEffect(() => {
    if (!('mediaSession' in navigator)) return
    const handlers = {
      enterpictureinpicture: () => leaveTab(),
      togglemicrophone: () => toggleMicrophone(),
      togglecamera: () => toggleCamera(),
      hangup: hangUp,
    }
    const actions = Object.keys(handlers) as (keyof typeof handlers)[]
    for (const action of actions) answerTo(action, handlers[action])
    return () => actions.forEach(action => answerTo(action, null))
  }, [])
  useEffect(() => {
    const session = navigator.mediaSession as Partial<Record<'setMicrophoneActive' | 'setCameraActive', unknown>>
    if (typeof session?.setMicrophoneActive === 'function') session.setMicrophoneActive(micEnabled)
    if (typeof session?.setCameraActive === 'function') session.setCameraActive(cameraEnabled)
  }, [micEnabled, cameraEnabled])
}
