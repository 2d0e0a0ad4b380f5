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
  }
}
export {}
