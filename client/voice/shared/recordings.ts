import { useSyncExternalStore } from 'react'
import type { VoiceNoteRecorder } from '#client/voice/createVoiceNoteRecorder.ts'

const recordings = new Map<string, VoiceNoteRecorder>()
const listeners = new Set<() => void>()

function subscribe(listener: () => void) {
  listeners.add(listener)
  return () => void listeners.delete(listener)
}

/** What somebody has recorded in a place and not sent yet. */
export const recordingIn = (scope: string) => recordings.get(scope)

export const useRecordingIn = (scope: string) => useSyncExternalStore(subscribe, () => recordings.get(scope))

export function keepRecording(scope: string, recorder: VoiceNoteRecorder | undefined) {
  if (recorder) recordings.set(scope, recorder)
  else recordings.delete(scope)
  for (const listener of listeners) listener()
}
