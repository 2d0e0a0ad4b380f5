import type { WorkSchedule } from '#common/calendar/workSchedule.ts'

declare module '#common/core/records.ts' {
  interface Records {
    /** When a workspace works: it has one of these, or none yet. Read it with `normalizeWorkspaceSchedule`. */
    WorkspaceSchedule: Partial<WorkSchedule> & {
      /** "workspace" if somebody has chosen the zone for it. */
      timezone_source?: string
      /** In which calendar its dates are shown. */
      default_calendar?: CalendarChoice
    }
  }
}

/** `language`: in that of whoever reads them. */
export type CalendarChoice = 'jalali' | 'gregorian' | 'language'
