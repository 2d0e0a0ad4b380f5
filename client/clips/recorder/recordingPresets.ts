import type { RecordingChoices } from '#common/clips/records.ts'

/** How much of the device and the line a recording may take. */
const recordingPresets = {
  audio: { frameRate: 12, width: 1280, height: 720, videoBitsPerSecond: 600_000, audioBitsPerSecond: 64_000 },
  balanced: { frameRate: 20, width: 1920, height: 1080, videoBitsPerSecond: 1_500_000, audioBitsPerSecond: 96_000 },
  high: { frameRate: 30, width: 2560, height: 1440, videoBitsPerSecond: 3_500_000, audioBitsPerSecond: 128_000 },
}

export const recordingPreset = (quality: RecordingChoices['quality']) => recordingPresets[quality]
