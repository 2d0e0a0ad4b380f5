/** For so many days what people have planned and worked is added up. */
export const MOST_CAPACITY_DAYS = 366

export const AVAILABILITIES = ['AVAILABLE', 'BUSY', 'AWAY'] as const
export type Availability = (typeof AVAILABILITIES)[number]

/** Tells people who are not there while they should be working. */
export interface OnlineCheck {
  enabled: boolean
  /** For so long somebody may be gone. */
  offlineMinutes: number
  channels: { notification: boolean; email: boolean; sms: boolean }
  /** With `{name}` and `{minutes}`. */
  message: string
}

declare module '#common/core/records.ts' {
  interface Records {
    /** When somebody is to work. In a week with shifts only these count, and no longer the schedule of the workspace. */
    EmployeeShift: {
      employee_email: string
      /** Instants. */
      starts_at: string
      ends_at: string
      /** What they are there for, such as "Reception". */
      role?: string
    }
    /** From when until when somebody has worked, as they have said by clocking in and out. One of these is open at most. */
    AttendanceRecord: {
      employee_email: string
      clock_in_at: string
      clock_out_at?: string | null
      worked_minutes?: number
      status: 'CLOCKED_IN' | 'COMPLETED'
    }
    /** What somebody says of themselves: one for each person, once they have said something. */
    AvailabilityRecord: {
      employee_email: string
      status: Availability
      note?: string
      /** When they said that. Missing in older ones. */
      said_at?: string
      /** When they last said that they are well. `isOk` tells whether that still counts. */
      last_ok_at?: string | null
    }
    /** How attendance works in a workspace: it has one of these, or none yet. Read it with `readWellbeingSettings`. */
    WellbeingSettings: {
      enableOkCheckin?: boolean
      okResetMinutes?: number
      listPageSize?: number
      onlineCheck?: OnlineCheck
    }
    /** Somebody has been told that they were missed, and is not told again before they come back. */
    AbsenceNotice: {
      employee_email: string
      /** When they were last here. */
      since: string
    }
  }
}
