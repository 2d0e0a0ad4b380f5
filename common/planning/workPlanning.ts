import type { Day } from '#common/core/days.ts'

/** A sprint of a list, or with `kind` "scrum" one of a space. */
export interface PlanningCycle {
  id: string
  kind?: 'scrum'
  status?: string
  goal: string
  start: Day
  end: Day
  opened_at: string
  closed_at: string | null
  /** Where it is. */
  list?: string
  space: string
  name?: string
}
