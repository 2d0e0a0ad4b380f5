import type { MeetingReport } from '#common/assistant/meetings/meetingReport.ts'
import type { AssistantRun } from '#common/assistant/runs.ts'
import type {} from '#common/core/records.ts'

declare module '#common/core/records.ts' {
  interface Records {
    /** What the assistant makes of a call, for all who may read it. There is one of each call: the latest. */
    MeetingAgentRun: {
      call_id: string
      status: 'RUNNING' | 'READY' | 'FAILED'
      /** Stays as it was until a new one is there. */
      result?: MeetingReport | null
      error_message?: string | null
      /** It goes by what was said after somebody was taken off the meeting: it belongs to these alone. */
      member_emails?: string[] | null
    }

    /** What the assistant has brought back from a meeting that it has attended for somebody. Only they see it. */
    MeetingJobReport: {
      meeting_job_id: string
      result: MeetingReport
    }

    /** What somebody has asked for during a call: a summary now, and one when it has ended. Only they see it. */
    MeetingSummary: {
      call_id: string
      /** Where their private conversation with the assistant is. */
      user_workspace_id: string
      /** The latest that was written for them. */
      report?: AssistantRun | null
      /** One is written when the call has ended. */
      enabled: boolean
      /** And stands in their private conversation with the assistant. */
      send_after: boolean
      status: 'OFF' | 'WAITING' | 'WRITING' | 'COMPLETED' | 'FAILED' | 'CANCELLED'
    }
  }
}
