import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type {} from '#common/transcripts/records.ts'

/**
 * Begins or ends that a call is written down. Everybody in it sees so. `isUnable`: the caller's browser can not do it, so that
 * somebody else's goes on.
 */
export const setNotetaker = change<(input: { callId: string; isOn: boolean; isUnable?: boolean }) => object>({
  cooldownMs: 0,
})

/** Lets the browser that writes a call down send what one of its people says. */
export const callTranscriptReady = change<(input: { callId: string; email: string }) => { grant: string }>({
  isDirect: true,
})

/** Writes down what somebody has said, unless it was no word. */
export const callTranscribeTurn = read<
  (input: {
    grant: string
    /** The same turn counts once, however often it is sent. */
    turnId: string
    /** What it goes on from. */
    previousTurnId?: string
    /** When it began, in milliseconds since 1970. */
    capturedAt: number
    /** 16-bit samples, 16,000 of them for a second, in Base64. */
    audio: string
  }) => { transcript: RecordOf<'CallTranscript'> | null }
>({ isDirect: true })

/** Has what was said in a recording written down. The recording itself says how far that is. */
export const callGenerateTranscript = change<(input: { recordingId: string }) => object>({ cooldownMs: 0 })
