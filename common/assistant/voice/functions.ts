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
