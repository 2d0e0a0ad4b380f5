import type { Absence } from '#common/attendance/leave/functions.ts'
import type { Availability, OnlineCheck } from '#common/attendance/records.ts'
import type { WorkSchedule } from '#common/calendar/workSchedule.ts'
import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

/** From one instant until another, or until now. */
export interface Span {
  start_at: string
  end_at: string | null
}

/** How it is with somebody right now, and on the day that was asked for. What they are called stands in the directory. */
export interface WellbeingMember {
  id: string
  email: string
  isOnline: boolean
  /** Missing for somebody who has not been here yet. */
  lastSeenAt?: string
  /** The leave that they are on. */
  leave?: Absence
  /** What they say of themselves. */
  availability?: Availability
  note?: string
  lastOkAt?: string | null
  /** When they are to work, if that was planned, and when they are away. */
  shifts: Span[]
  absences: Span[]
  /** When they have worked. Missing for those whose hours are none of the caller's business. */
  worked?: Span[]
}

/** Everybody of the workspace who takes part, with what has become of them between two instants. */
export const wellbeingDashboard = read<(input: { from: string; to: string }) => { users: WellbeingMember[] }>({
  staleIfError: false,
})

export interface AttendanceEntry extends Pick<
  RecordOf<'AttendanceRecord'>,
  'id' | 'employee_email' | 'clock_in_at' | 'clock_out_at' | 'worked_minutes' | 'status'
> {
  employee_name: string
}

/** When people have worked, the newest first: the caller, and those whom they look after as a lead, HR, an admin or the owner. */
export const hrOperations = read<
  (input: { from: string; to: string }) => {
    attendance: AttendanceEntry[]
    /** For whom the caller may plan shifts. */
    managed_member_emails: string[]
  }
>({ staleIfError: false })

/** The hours of somebody in a period, and how they can be reached now. */
export interface AttendanceCapacity {
  email: string
  scheduledSeconds: number
  attendedSeconds: number
  /** Missing if they have never said. */
  availability?: Availability | 'UNAVAILABLE'
}

/** What was planned and what was worked by the caller, and by those whose hours they may know. */
export const getAttendanceCapacity = read<(input: { from: string; to: string }) => AttendanceCapacity[]>()

/** Says that the caller is well. */
export const markOk = change<(input: object) => RecordOf<'AvailabilityRecord'>>({ cooldownMs: 0 })

/** Says how the caller can be reached. */
export const updateAvailability = change<
  (input: { status: Availability; note: string }) => RecordOf<'AvailabilityRecord'>
>({ cooldownMs: 0 })

/** Begins or ends the caller's work. `attendanceId`: what it ends. */
export const clockAttendance = change<
  (input: { action: 'CLOCK_IN' | 'CLOCK_OUT'; attendanceId?: string }) => RecordOf<'AttendanceRecord'>
>({ cooldownMs: 0 })

export const createEmployeeShift = change<
  (input: { employeeEmail: string; startsAt: string; endsAt: string; role: string }) => RecordOf<'EmployeeShift'>
>({ cooldownMs: 0 })

export const deleteEmployeeShift = change<(input: { shift_id: string }) => object>()

/** What is left out stays as it is. `schedule.revision` is what of the schedule somebody has looked at. */
export const updateWellbeingSettings = change<
  (input: {
    enableOkCheckin?: boolean
    okResetMinutes?: number
    listPageSize?: number
    onlineCheck?: OnlineCheck
    schedule?: WorkSchedule & { revision?: string }
  }) => RecordOf<'WellbeingSettings'>
>({ cooldownMs: 0 })

/** Says who HR is. */
export const saveHrApprovers = change<(input: { emails: string[] }) => { emails: string[] }>({ cooldownMs: 0 })
