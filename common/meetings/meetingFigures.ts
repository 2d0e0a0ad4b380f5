import type { Day } from '#common/core/days.ts'
import type { RecordOf } from '#common/core/records.ts'

type Answer = RecordOf<'MeetingParticipant'>['status']

/** The meetings of the week that begins today: one's own, or all of the workspace for whoever looks after its people. */
export interface MeetingFigures {
  days: { day: Day; meetings: number; minutes: number; accepted: number }[]
  /** How many people have answered what. */
  responses: { status: Answer; count: number }[]
  /** Who holds the most. */
  organizers: { email: string; count: number }[]
}

/** Which of them a number counts. Without any of these it is all. */
export interface MeetingChoice {
  day?: Day
  organizer?: string
  /** One for each person who has answered so. */
  response?: Answer
  /** Only those to which the person comes. */
  accepted?: boolean
}

export interface CountedMeeting {
  id: string
  /** Missing where the person is not among its people: of these they learn when it is, and who holds it. */
  title?: string
  organizer: string
  start_at: string
  minutes: number
  /** Whose answer was counted. */
  person?: string
}
