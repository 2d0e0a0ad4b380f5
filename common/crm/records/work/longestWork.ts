import { LONGEST_MEETING } from '#common/meetings/longestMeeting.ts'

/** How long new work can take in the calendar, in minutes. A week is enough for a task. */
export const LONGEST_WORK = { Meeting: LONGEST_MEETING, Task: 10_080 } as const
