import { createListeners } from '#client/core/createListeners.ts'
import { acquireAppShellHold } from '#client/core/navigation/appShellHolds.ts'
import { registerAccountCleanup } from '#client/core/session/accountCleanup.ts'
import { claimSound } from '#client/files/shared/player/claimSound.ts'
import { measureLevel } from '#client/voice/measureLevel.ts'
import { buildVoiceWaveform } from '#client/voice/waveform.ts'

type VoiceNoteStatus = 'starting' | 'recording' | 'paused' | 'processing' | 'review'

export interface Recording {
  status: VoiceNoteStatus
  /** A finger keeps it going, or has locked it and left. Without either somebody has clicked. */
  hold?: 'held' | 'locked'
  elapsedMs: number
  /** What the microphone has heard lately, and once it is done, the whole recording: from 0 to 1. */
  levels: readonly number[]
  /** Where the finished recording can be heard. */
  previewUrl?: string
  /** It could not be sent, and is still there. */
  hasFailed?: boolean
}

/** What tells of a recording in its file, until the upload has put it into the record. */
interface VoiceNote extends File {
  voiceNoteKind: 'voice_note'
  voiceNoteDurationMs: number
  voiceNoteWaveform: number[]
}

const SHOWN_LEVELS = 52
export const SILENCE = 0.08
const TICK_MS = 80
/** Nobody listens for longer, and a recorder that was forgotten comes to an end. */
const LONGEST_MS = 60 * 60_000
/** Speech needs no more: an hour still fits into one file. */
const BITS_PER_SECOND = 32_000

const types = ['audio/webm;codecs=opus', 'audio/webm', 'audio/mp4', 'audio/ogg;codecs=opus']

/** What this browser records in, or an empty text for whatever it likes. */
const preferredVoiceNoteType = () => types.find(type => globalThis.MediaRecorder?.isTypeSupported(type)) ?? ''

export function voiceNoteExtension(type: string) {
  const plain = type.toLowerCase()
  if (plain.includes('mp4')) return 'm4a'
  return plain.includes('ogg') ? 'ogg' : 'webm'
}

function voiceError(error: unknown) {
  const { name } = error as Error
  if (name === 'NotAllowedError')
    return new Error('Ririda may not use your microphone. Allow it in the settings of your browser or device.')
  return name === 'NotFoundError' ? new Error('There is no microphone here.') : error
}

export type VoiceNoteRecorder = ReturnType<typeof createVoiceNoteRecorder>

/** One recording, from the microphone until it has been sent or thrown away: then `onEnd` is called. */
export function createVoiceNoteRecorder(onEnd: () => void) {
  const listeners = createListeners()
  const samples: number[] = []
  const pieces: Blob[] = []
  const ending = new AbortController()
  let recording: Recording = { status: 'starting', elapsedMs: 0, levels: [] }
  let microphone: MediaStream | undefined
  let media: MediaRecorder | undefined
  let meter: ReturnType<typeof measureLevel> | undefined
  let timer: ReturnType<typeof setInterval> | undefined
  let content: Blob | undefined
  let tickedAt = 0

  function show(change: Partial<Recording>) {
    recording = { ...recording, ...change }
    listeners.tell()
  }

  const release = acquireAppShellHold() // a page that loads anew by itself would take the recording along
  const warn = (event: Event) => event.preventDefault()
  window.addEventListener('beforeunload', warn)
  const forget = registerAccountCleanup(() => end())

  function closeMicrophone() {
    clearInterval(timer)
    meter?.close()
    for (const track of microphone?.getTracks() ?? []) track.stop()
  }
  function end() {
    if (ending.signal.aborted) return
    ending.abort()
    if (media && media.state !== 'inactive') media.stop()
    closeMicrophone()
    if (recording.previewUrl) URL.revokeObjectURL(recording.previewUrl)
    window.removeEventListener('beforeunload', warn)
    release()
    forget()
    onEnd()
  }

  function tick() {
    const now = performance.now()
    const elapsedMs = recording.elapsedMs + now - tickedAt
    tickedAt = now
    samples.push(meter!.level())
    show({ elapsedMs, levels: samples.slice(-SHOWN_LEVELS) })
    if (elapsedMs >= LONGEST_MS) recorder.stop()
  }
  function run() {
    tickedAt = performance.now()
    timer = setInterval(tick, TICK_MS)
    show({ status: 'recording' })
  }
  function finish() {
    if (ending.signal.aborted) return
    closeMicrophone()
    content = new Blob(pieces, { type: media!.mimeType || preferredVoiceNoteType() })
    if (!content.size) return end()
    const levels = buildVoiceWaveform(samples)
    show({ status: 'review', levels, previewUrl: URL.createObjectURL(content) })
  }

  const recorder = {
    getSnapshot: () => recording,
    subscribe: listeners.subscribe,
    async start() {
      try {
        microphone = await navigator.mediaDevices.getUserMedia({ audio: true })
        if (ending.signal.aborted) return closeMicrophone() // they have changed their mind meanwhile
        const mimeType = preferredVoiceNoteType()
        media = new MediaRecorder(microphone, { ...(mimeType && { mimeType }), audioBitsPerSecond: BITS_PER_SECOND })
        media.addEventListener('dataavailable', ({ data }) => data.size && pieces.push(data))
        media.addEventListener('stop', finish) // also when somebody pulls the plug
        meter = measureLevel(microphone)
        claimSound(recorder.pause) // or the microphone hears what plays
        media.start()
        run()
      } catch (error) {
        if (ending.signal.aborted) return
        end()
        throw voiceError(error)
      }
    },
    pause: () => {
      if (recording.status !== 'recording') return
      clearInterval(timer)
      media!.pause()
      show({ status: 'paused' })
    },
    resume: () => {
      if (recording.status !== 'paused') return
      claimSound(recorder.pause)
      media!.resume()
      run()
    },
    /** It can then be heard before it is sent. */
    stop() {
      if (recording.status === 'starting') return end()
      if (recording.status !== 'recording' && recording.status !== 'paused') return
      clearInterval(timer)
      show({ status: 'processing' })
      media!.stop()
    },
    hold: () => show({ hold: 'held' }),
    lock: () => show({ hold: 'locked' }),
    letGo: () => show({ hold: undefined }),
    /** Throws it away, and ends an upload that runs. */
    cancel: end,
    /** Hands the recording over. It ends when `send` has succeeded, and stays to be sent again when that fails. */
    async accept(send: (note: File, signal: AbortSignal) => Promise<unknown>) {
      if (recording.status !== 'review') return false
      show({ status: 'processing', hasFailed: false })
      try {
        await send(toVoiceNote(content!, recording), ending.signal)
      } catch (error) {
        if (ending.signal.aborted) return false
        console.warn('A voice note was not uploaded', error)
        show({ status: 'review', hasFailed: true })
        return false
      }
      if (ending.signal.aborted) return false
      end()
      return true
    },
  }
  return recorder
}

function toVoiceNote(content: Blob, { elapsedMs, levels }: Recording): VoiceNote {
  const time = new Date().toISOString().slice(0, 19).replace(/\D/g, '-')
  const file = new File([content], `voice-note-${time}.${voiceNoteExtension(content.type)}`, { type: content.type })
  return Object.assign(file, {
    voiceNoteKind: 'voice_note' as const,
    voiceNoteDurationMs: Math.round(elapsedMs),
    voiceNoteWaveform: levels.map(level => Math.round(level * 100) / 100),
  })
}
