import type { RecordingChoices } from '#common/clips/records.ts'

/** How much of the device and the line a recording may take. */
const recordingPresets = {
  audio: { frameRate: 12, width: 1280, height: 720, videoBitsPerSecond: 600_000, audioBitsPerSecond: 64_000 },
  balanced: { frameRate: 20, width: 1920, height: 1080, videoBitsPerSecond: 1_500_000, audioBitsPerSecond: 96_000 },
  high: { frameRate: 30, width: 2560, height: 1440, videoBitsPerSecond: 3_500_000, audioBitsPerSecond: 128_000 },
}

export const recordingPreset = (quality: RecordingChoices['quality']) => recordingPresets[quality]

/** What players everywhere understand comes first. Without any of these the browser takes its own. */
export const preferredRecordingType = () =>
  ['video/webm;codecs=vp8,opus', 'video/webm', 'video/webm;codecs=vp9,opus'].find(type =>
    MediaRecorder.isTypeSupported(type),
  )

/** With a whole picture each second, people can cut a clip where they want without recording it anew. */
export function recorderOptions(quality: RecordingChoices['quality']): MediaRecorderOptions {
  const { videoBitsPerSecond, audioBitsPerSecond } = recordingPreset(quality)
  const options = { videoBitsPerSecond, audioBitsPerSecond, videoKeyFrameIntervalDuration: 1000 }
  return { ...options, mimeType: preferredRecordingType() }
}
