import type { RecordingChoices } from '#common/clips/records.ts'

export const RECORDER_PREFERENCES = 'ririda-screen-recorder-prefs'

export interface RecorderPreferences {
  source: RecordingChoices['source']
  quality: RecordingChoices['quality']
  includeSystemAudio: boolean
  /** `default`, or `none` to record without one. */
  audioDeviceId: string
  cameraEnabled: boolean
  cameraDeviceId: string
  bubblePosition: RecordingChoices['bubble_position']
}

const usual: RecorderPreferences = {
  source: 'tab',
  quality: 'balanced',
  includeSystemAudio: true,
  audioDeviceId: 'default',
  cameraEnabled: false,
  cameraDeviceId: 'default',
  bubblePosition: 'bottom-right',
}
const known = {
  source: ['tab', 'window', 'screen'],
  quality: ['audio', 'balanced', 'high'],
  bubblePosition: ['top-left', 'top-right', 'bottom-left', 'bottom-right'],
}

/** How somebody records on this device. Whatever is stored there and means nothing is as usual. */
export function readRecorderPreferences(stored: unknown): RecorderPreferences {
  const given = Object(stored) as Record<string, unknown>
  const right = Object.entries(usual).flatMap(([name, value]) => {
    const isRight =
      typeof given[name] === typeof value &&
      (!(name in known) || known[name as keyof typeof known].includes(String(given[name])))
    return isRight && given[name] !== '' ? [[name, given[name]]] : []
  })
  return { ...usual, ...Object.fromEntries(right) }
}

/** The same as the clip keeps it. */
export const toChoices = (preferences: RecorderPreferences): RecordingChoices => ({
  source: preferences.source,
  quality: preferences.quality,
  include_system_audio: preferences.includeSystemAudio,
  audio_device_id: preferences.audioDeviceId,
  camera_enabled: hasCamera(preferences),
  camera_device_id: preferences.cameraDeviceId,
  bubble_position: preferences.bubblePosition,
})

/** Who wants sound above all else is not seen. */
export const hasCamera = ({ quality, cameraEnabled, cameraDeviceId }: RecorderPreferences) =>
  cameraEnabled && quality !== 'audio' && cameraDeviceId !== 'none'
