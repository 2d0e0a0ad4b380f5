import type { Day } from '#common/core/days.ts'

export type LeaveType = 'DAILY' | 'HOURLY'
export type LeaveStatus = 'PENDING' | 'APPROVED' | 'REJECTED' | 'CANCELLED'

/** Who decides in a step: a lead of the team, or whoever comes first of the others in the workspace. */
export type ApprovalKind = 'TEAM_LEADER' | 'HR' | 'ADMIN' | 'OWNER'

export interface LeaveDecision {
  approver_email: string
  approver_name: string
  status: 'APPROVED' | 'REJECTED'
  decided_at: string
}

/** Names a post, not people: whoever holds it by then decides. One yes settles the step. */
export interface LeaveStep {
  workspace_id: string
  workspace_name: string
  /** The team whose leads decide. Without one it is up to HR, or else to those who run the workspace. */
  team_id?: string | null
  team_name?: string | null
  status: 'PENDING' | 'APPROVED' | 'REJECTED'
  /** Of a step that is settled: as what somebody has settled it. */
  approval_kind?: ApprovalKind
  decisions: LeaveDecision[]
}

/** When somebody is away. `formatLeaveRange` says it in words. */
export interface LeaveTime {
  leave_type: LeaveType
  /** An instant, as is the end, which is the first one after the leave. */
  start_date: string
  end_date: string
  /** The first and the last day of leave by the day. */
  daily_start_date?: Day | null
  daily_end_date?: Day | null
  /** Where it was asked for: its days begin and end there. */
  time_zone: string
}

export interface LeaveVersion extends LeaveTime {
  status: LeaveStatus
  steps: LeaveStep[]
}

declare module '#common/core/records.ts' {
  interface Records {
    /**
     * Somebody wants to be away. It belongs to them, in whichever workspaces they work: others see of it what `leaveRequests` and
     * `leaveBetween` tell them.
     */
    LeaveRequest: LeaveVersion & {
      user_email: string
      /** Rises when the person changes what they ask for. Decisions name the one that they are about. */
      revision: number
      /** Whoever knows the person may read this. */
      public_reason?: string
      /** For HR and the owner alone. */
      note?: string
      description?: string
      /** Who has been asked and can still decide. */
      asked_emails: string[]
      decided_at?: string | null
      /** Who has had the last word: see `status`. */
      decided_by?: string | null
      /** What was asked for before, the newest first. */
      revision_history?: (LeaveVersion & { revision: number })[]
    }
  }
}
