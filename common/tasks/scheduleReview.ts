import type { Day } from '#common/core/days.ts'

/** What becomes of the due dates: the new task waits, the other work does, or nothing. */
export const collisionChoices = ['new', 'existing', 'keep'] as const
export type CollisionChoice = (typeof collisionChoices)[number]

/** With a new task goes the wish to hear of other work on its day, and afterwards what the person has decided about that. */
export type ScheduleReview = { action: 'check' } | { action: CollisionChoice; token: string }

/** Open work that people of a new task have on its day already. With this the server answers TASK_DUE_COLLISION. */
export interface DueDateCollision {
  /** Names exactly these dates: what has changed since somebody saw them is another question. */
  token: string
  /** The next workday on which they have no such work. */
  suggested: Day
  rows: {
    id: string
    title: string
    due: Day
    /** Where it would go. Its own day, if the person may not move it. */
    next: Day
    /** The names of those who are concerned. */
    people: string[]
  }[]
}
