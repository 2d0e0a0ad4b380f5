import type {} from '#common/core/records.ts'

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
  }
}
