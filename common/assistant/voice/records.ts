import type {} from '#common/core/records.ts'

/** REPORTING: it has left, and what it brings back is being written. */
export type MeetingJobStatus =
  | 'SCHEDULED'
  | 'JOINING'
  | 'LISTENING'
  | 'RECONNECTING'
  | 'REPORTING'
  | 'DELIVERED'
  | 'FAILED'
  | 'CANCELLED'

declare module '#common/core/records.ts' {
  interface Records {
    /** Somebody has sent the assistant to a meeting. Only they see this, and get its report. */
    MeetingJob: {
      title: string
      status: MeetingJobStatus
      meetingId: string
      /** Once the meeting runs. */
      callId?: string | null
      /** When it is to be there. */
      joinAt: string
      joinedAt?: string | null
      lastHeartbeatAt?: string | null
      /** When they were given the report. */
      deliveredAt?: string | null
      /** Some of what was said may be missing. */
      capture?: { incomplete?: boolean }
      lastError?: string | null
    }

    /** The assistant is in a call, or on its way there. */
    MeetingAttendance: {
      call_id: string
      /** The browser that speaks and hears for it: see `MeetingWorkerJob`. */
      worker?: string | null
      /** When that was last heard of. */
      seen_at?: string | null
      has_joined: boolean
      /** How many browsers in a row were lost. */
      losses: number
      /** For whom it is there. */
      sent_by: { account: string; workspace: string; job: string }[]
    }
  }
}
