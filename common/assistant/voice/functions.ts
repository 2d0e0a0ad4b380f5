import type {} from '#common/assistant/voice/records.ts'
import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Connects the browser of somebody with the voice of the assistant: takes its offer, and gives the answer. */
export const createRealtimeCall = read<(input: { workspace_id: string; sdp: string }) => { sdp: string }>({
  isDirect: true,
})

/** The meetings to which the caller has sent the assistant. `enabled`: this server sends it there by itself. */
export const meetingJobs = read<
  (input: { workspace_id: string }) => { enabled: boolean; jobs: RecordOf<'MeetingJob'>[] }
>({ staleIfError: false })

/** Lets it join once more, after something went wrong. */
export const retryMeetingJob = change<(input: { workspace_id: string; job_id: string }) => RecordOf<'MeetingJob'>>({
  cooldownMs: 0,
})

// In a meeting it takes part like a person, and a browser speaks and hears for it: one of the server's own, or that of
// somebody who is there.

/** Has it come into the meeting in which the caller is. */
export const askOrlekIn = change<(input: { call_id: string }) => object>()

/** It leaves at once. Everybody in the meeting may want that, also those who came by a link. */
export const sendOrlekAway = change<(input: { call_id: string }) => object>()
export const sendOrlekAwayByLink = change<(input: { callToken: string }) => object>({ isDirect: true })

/** What a browser has to know to be the assistant in a meeting. */
export interface MeetingWorkerJob {
  /** Another one for each browser that does this. */
  job_id: string
  call_id: string
  meeting_id: string
  /** By which it speaks with the server. */
  worker_token: string
  /** By which it is let into the call. */
  call_token: string
  participant: { email: string; name: string }
  /** It has introduced itself already. */
  previously_joined: boolean
  /** After that another browser has to go on. */
  maximum_duration_ms?: number
}

/** Asks whether the caller's browser is to be the one. `worker_managed`: another one is. */
export const prepareMeetingRepresentative = change<
  (input: { call_id: string }) => { worker_managed: boolean; job?: MeetingWorkerJob }
>({ cooldownMs: 0, isDirect: true })

/** The same for a browser that the server has started, with a token that works once. */
export const takeMeetingJob = change<(input: { token: string }) => MeetingWorkerJob>({ isDirect: true })

type ByWorker<Input> = Input & { worker_token: string }

/** `isListening`: it only writes down what one person says. */
export const createMeetingRepresentativeRealtimeCall = read<
  (input: ByWorker<{ sdp: string; isListening?: boolean }>) => { sdp: string }
>({ isDirect: true })

export const saveMeetingRepresentativeTranscript = change<
  (input: ByWorker<{ id: string; text: string; speaker_email: string; started_at: string; ended_at: string }>) => object
>({ isDirect: true, cooldownMs: 0 })
