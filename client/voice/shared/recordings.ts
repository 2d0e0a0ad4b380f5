import { useSyncExternalStore } from 'react'
import { createListeners } from '#client/core/createListeners.ts'
import type { VoiceNoteRecorder } from '#client/voice/createVoiceNoteRecorder.ts'

const recordings = new Map<string, VoiceNoteRecorder>()
const listeners = createListeners()

/** What somebody has recorded in a place and not sent yet. */
export const recordingIn = (scope: string) => recordings.get(scope)

export const useRecordingIn = (scope: string) => useSyncExternalStore(listeners.subscribe, () => recordings.get(scope))

export function keepRecording(scope: string, recorder: VoiceNoteRecorder | undefined) {
  if (recorder) recordings.set(scope, recorder)
  else recordings.delete(scope)
  listeners.tell()
}
