import type {
  ApprovalKind,
  LeaveDecision,
  LeaveStatus,
  LeaveTime,
  LeaveType,
} from '#common/attendance/leave/records.ts'
import type { CalendarSystem } from '#common/calendar/calendarPeriods.ts'
import { change, read } from '#common/core/functions.ts'

/** What somebody asks for. Days such as "2026-03-21" for whole days, and instants for hours. */
export interface LeaveWish {
  leaveType: LeaveType
  timeZone: string
  startDate: string
  /** The last day, or the instant at which it ends. */
  endDate: string
  note: string
  description: string
  publicReason: string
}

/** A step as others see it: with those who hold its post today. */
export interface LeaveApprovalGroup {
  workspace_name: string
  team_name?: string | null
  approval_kind: ApprovalKind
  status: 'PENDING' | 'APPROVED' | 'REJECTED'
  decisions: LeaveDecision[]
  /** False while the leads of a team come first. */
  is_actionable: boolean
  /** By name, who can decide and has not. */
  waiting_for: string[]
}

interface ShownVersion extends LeaveTime {
  revision: number
  status: LeaveStatus
  approval_groups: LeaveApprovalGroup[]
}

/** Of a leave all but who has agreed with it. */
export interface LeaveFacts extends LeaveTime {
  id: string
  user_email: string
  status: LeaveStatus
  public_reason?: string
  /** For the person, HR and the owner. */
  note?: string
  description?: string
  decided_at?: string | null
  decided_by?: string | null
}

/** The same of somebody, as the table of a workspace names them. */
export interface LeaveRecord extends LeaveFacts {
  user_name: string
  /** Their teams in the workspace of the reader. */
  team_names: string[]
}

/** A request for leave as its reader may know it: nobody hears of steps in workspaces that they are not in. */
export interface ShownLeave extends ShownVersion, LeaveRecord {
  created_date: string
  /** In which posts somebody still has to say yes, also where the reader sees no step. */
  waiting_approval_kinds: ApprovalKind[]
  revision_history: ShownVersion[]
  /** It is up to the reader now. */
  can_approve: boolean
}

/** How much of a year's leave somebody has used. A whole day counts 1,440 minutes. */
export interface LeaveBalance {
  user_email: string
  used_minutes: number
  /** Below 0 for whoever has taken more. */
  remaining_minutes: number
  allowance_minutes: number
  year: number
  calendar: CalendarSystem
}

/** What there is to know before somebody decides about leave. */
export interface LeaveOutlook {
  /** Of the year in which it lies, or of both: what is left, and how much of that it takes. */
  balances: (LeaveBalance & { asked_minutes: number })[]
  /** By name, who of the team is away then, or of the workspace where no team is asked. */
  away: string[]
  /** How many shifts the person has then. */
  shifts: number
}

/** `outlook`: only while it is up to the reader. */
export type AskedLeave = ShownLeave & { outlook?: LeaveOutlook }

export interface LeaveRequestLists {
  mine: ShownLeave[]
  /** Those that wait for the caller, the oldest first, and how many these are. */
  approvals: AskedLeave[]
  approval_count: number
  /** Of those whom the caller leads. */
  managed: ShownLeave[]
  /** The caller may read the leave of everybody in the workspace. */
  can_export: boolean
  /** Of the caller, this year. */
  balance: LeaveBalance
}

export interface LeaveSeen {
  id: string
  /** The request as the person has seen it. */
  expectedRevision: number
}

export const setLeave =
  change<(input: LeaveWish & { allowPastDates: boolean }) => { request: ShownLeave; requiresApproval: boolean }>()

/** Asks for something else instead. Whoever had said yes is asked again. */
export const amendLeaveRequest =
  change<(input: LeaveWish & LeaveSeen) => { request: ShownLeave; requiresApproval: boolean }>()

/** Takes it back. Leave that has begun ends now. */
export const cancelLeaveRequest = change<(input: LeaveSeen) => { request: ShownLeave }>()

/** `approved`: nobody else has to. */
export const approveLeaveRequest = change<(input: LeaveSeen) => { request: ShownLeave; approved: boolean }>()

/** `completed`: nobody else can still say yes. */
export const rejectLeaveRequest = change<(input: LeaveSeen) => { request: ShownLeave; completed: boolean }>()

export const leaveRequests = read<(input: { workspaceId: string }) => LeaveRequestLists>({ staleIfError: false })

/** One request, for the person and for those who have to do with it. */
export const leaveRequest = read<(input: { id: string }) => { request: AskedLeave }>({
  isAccountWide: true,
  staleIfError: false,
})

/** The leave of everybody in a workspace in one of its years, by default this one. For HR and those who run the workspace. */
export const leaveRecords = read<
  (input: { workspaceId: string; year?: number }) => {
    year: number
    calendar: CalendarSystem
    records: LeaveRecord[]
    balances: LeaveBalance[]
  }
>({ staleIfError: false })

/** When somebody is away, and what all may know of it. */
export interface Absence extends LeaveTime {
  user_email: string
  public_reason?: string
}

/** Who of a workspace is away between two instants, as far as the caller knows them. */
export const leaveBetween = read<(input: { workspaceId: string; from: string; to: string }) => { leave: Absence[] }>()
