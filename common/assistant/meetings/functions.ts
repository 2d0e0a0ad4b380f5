import type { MeetingReport } from '#common/assistant/meetings/meetingReport.ts'
import type { AssistantProposal, AssistantRun } from '#common/assistant/runs.ts'
import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

// Those that ask a model take up to two minutes.

type OfCall<Input = object> = Input & { callId: string }

/** The assistant reads all that was said in a call, and writes a report for those who may read the call. */
export const callRunMeetingAgent = read<(input: OfCall) => { run: RecordOf<'MeetingAgentRun'> }>({ isDirect: true })

/** Looks through what was said since the last time, for tasks and for what the assistant was asked to write down. */
export const callSuggestMeetingTurns = read<(input: OfCall) => object>({ isDirect: true })

/** Key points and decisions, or who has to do what: for the caller alone, also while the call runs. */
export const meetingAction = read<(input: OfCall<{ action: 'summary' | 'actions' }>) => AssistantRun>({
  isDirect: true,
})

/** Puts such a report into the caller's private conversation with the assistant. */
export const sendMeetingReport = change<(input: OfCall<{ reportId: string }>) => object>()

/** Whether a summary is written for the caller when the call has ended, and sent to them. */
export const scheduleMeetingSummary = change<
  (input: OfCall<{ enabled: boolean; sendAfter: boolean }>) => RecordOf<'MeetingSummary'>
>({ cooldownMs: 0 })

/** What the assistant has brought back from a meeting that it has attended for somebody. */
export interface MeetingJobEvidence {
  meetingId: string
  /** `incomplete`: it did not hear everything. */
  capture: { incomplete?: boolean }
  result: MeetingReport
  transcripts: { id: string; startSeconds: number | null; speaker: string; text: string }[]
}
export const meetingEvidence = read<(input: { jobId: string }) => MeetingJobEvidence>({ staleIfError: false })

/** Proposes to make tasks of some action items of such a report, and to tell a conversation about the meeting. */
export const proposeMeetingFollowUp = change<
  (input: {
    jobId: string
    /** `index`: of the action item. */
    tasks: { index: number; title: string; dueDate: string | null; listId: string; assigneeEmails: string[] }[]
    message?: { text: string; channelId: string }
  }) => { proposal: AssistantProposal }
>({ cooldownMs: 0 })
