import type { FileFacts } from '#client/core/files/attachments.ts'

/** So many bars show a whole sound. */
const WAVEFORM_BARS = 48
const LOWEST = 0.12

/** The highest value of each bar's part, so that the loudest bar is 1 and silence is still to be seen. */
function barsOf(values: readonly number[], count: number) {
  const bars = Array.from({ length: count }, (_, bar) => {
    const start = Math.floor((bar * values.length) / count)
    return Math.max(...values.slice(start, Math.max(start + 1, Math.ceil(((bar + 1) * values.length) / count))))
  })
  return scaled(bars)
}

function scaled(bars: readonly number[]) {
  const loudest = Math.max(0.01, ...bars)
  return bars.map(bar => Math.min(1, Math.max(LOWEST, bar / loudest)))
}

/** Of the levels that were read while somebody spoke. */
export function buildVoiceWaveform(samples: readonly number[], count = WAVEFORM_BARS) {
  const levels = samples.filter(Number.isFinite).map(level => Math.max(0, level))
  return levels.length ? barsOf(levels, count) : []
}

/** Of what a record keeps: a list of numbers, or its JSON text. */
function normalizeStoredWaveform(stored: unknown, count = WAVEFORM_BARS) {
  const values = typeof stored === 'string' ? parseList(stored) : stored
  if (!Array.isArray(values)) return []
  const heights = values.map(value => Math.abs(Number(value ?? NaN))).filter(Number.isFinite)
  return heights.length ? barsOf(heights, count) : []
}

function parseList(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}

const waveformNames = ['voice_waveform', 'voiceWaveform', 'waveform']

/** The waveform that came with a file, if there is one. */
export function storedWaveform(file: FileFacts) {
  const { metadata } = (file ?? {}) as { metadata?: object }
  for (const source of [file, metadata] as Record<string, unknown>[])
    for (const name of waveformNames) {
      const bars = normalizeStoredWaveform(source?.[name])
      if (bars.length) return bars
    }
  return []
}

/** For a sound of which nobody knows how it goes. The same one always looks the same, and highest in its middle. */
export function placeholderWaveform(seed: string, count = WAVEFORM_BARS) {
  let hash = 0x811c9dc5
  const mix = (value: number, prime: number) => (hash = Math.imul(hash ^ value, prime) >>> 0)
  for (let at = 0; at < seed.length; at++) mix(seed.charCodeAt(at), 0x01000193)
  return Array.from({ length: count }, (_, bar) => {
    const share = ((mix(bar + 1, 0x85ebca77) >>> 8) & 1023) / 1023
    return Math.min(1, Math.max(0.16, (0.2 + 0.8 * share) * (0.6 + 0.4 * Math.sin((Math.PI * bar) / count))))
  })
}

/** So many samples are read for a bar: more would show nothing else. */
const SAMPLES_FOR_BAR = 320

/** Of the sound itself. */
export function waveformFromAudio(
  audio: Pick<AudioBuffer, 'length' | 'numberOfChannels' | 'getChannelData'>,
  count = WAVEFORM_BARS,
) {
  const channels = Array.from({ length: audio.numberOfChannels }, (_, at) => audio.getChannelData(at))
  if (!audio.length || !channels.length) return []
  return scaled(
    Array.from({ length: count }, (_, bar) => {
      const start = Math.floor((bar * audio.length) / count)
      const end = Math.max(start + 1, Math.floor(((bar + 1) * audio.length) / count))
      const step = Math.max(1, Math.floor((end - start) / SAMPLES_FOR_BAR))
      let loudest = 0
      for (const samples of channels)
        for (let at = start; at < end; at += step) loudest = Math.max(loudest, Math.abs(samples[at] ?? 0))
      return loudest
    }),
  )
}

/** How long a sound is and how it looks. Recordings of browsers often say neither. */
export async function decodeAudioSummary(content: Blob) {
  if (!globalThis.AudioContext) return { duration: 0, waveform: [] }
  const context = new AudioContext()
  try {
    const audio = await context.decodeAudioData(await content.arrayBuffer())
    return { duration: Number.isFinite(audio.duration) ? audio.duration : 0, waveform: waveformFromAudio(audio) }
  } finally {
    await context.close().catch(() => {})
  }
}
