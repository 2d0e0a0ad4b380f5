import { change, read } from '#common/core/functions.ts'
import type { RecordOf, Records } from '#common/core/records.ts'
import type { ScrumEvent } from '#common/sprints/records.ts'

// Sprints of a list

export interface SprintCommand {
  list_id: string
  action: 'start' | 'close'
  /** The current sprint as the caller saw it, or null if there was none. */
  expected_id: string | null
  goal?: string
  start?: string
  end?: string
}

/** Starts the next sprint of a list, or closes the current one. What is planned and not done goes over to the next. */
export const sprintCommand = change<(input: SprintCommand) => RecordOf<'List'>>()

// Sprints of a space

type Plan = Pick<Records['Sprint'], 'name' | 'goal' | 'start_date' | 'end_date'>

/** Plans a sprint. With `source_sprint_id` it takes the dates of that sprint, also when they change. */
export const planSprint =
  change<(input: Plan & { space_id: string; source_sprint_id?: string | null }) => RecordOf<'Sprint'>>()

export interface FollowedSprints {
  /** The other space was deleted, or plans no sprints any more: this one chooses dates of its own. */
  isGone: boolean
  /** Those that are not over, the first one first. Without a name where the caller may not open that space. */
  sprints: (Pick<RecordOf<'Sprint'>, 'id' | 'start_date' | 'end_date'> & { name?: string })[]
}

/** The sprints of the space whose dates this one follows. */
export const readFollowedSprints = read<(input: { space_id: string }) => FollowedSprints>({ isDirect: true })

/** Changes a sprint that is not over. */
export const changeSprint = change<(input: Partial<Plan> & { sprint_id: string }) => RecordOf<'Sprint'>>()

export const startSprint = change<(input: { sprint_id: string }) => RecordOf<'Sprint'>>()

/**
 * Ends a sprint, or calls it off. Its unfinished tasks go to another one, to the backlog (null), or to one that is planned with it:
 * that can have the days that were left.
 */
export const closeSprint = change<
  (input: { sprint_id: string; outcome: 'finished' | 'cancelled'; unfinished_to: string | null; next?: Plan }) => {
    sprint: RecordOf<'Sprint'>
    moved_tasks: number
  }
>()

/** Adds an event to a sprint. One that replaces another names it. */
export const saveScrumEvent = change<(input: { sprint_id: string; event: ScrumEvent }) => RecordOf<'Sprint'>>()

// From the sprints of lists to those of their space

export interface LegacySprintSource {
  kind: 'list'
  id: string
  name: string
}

export const legacySources = read<(input: { space_id: string }) => LegacySprintSource[]>({ isDirect: true })

export interface LegacyMapping {
  space_id: string
  kind: LegacySprintSource['kind']
  source_id: string
  /** Null: the backlog. */
  sprint_id: string | null
}

export interface LegacyPreview {
  moving_tasks: number
  historical_tasks: number
  outside_dates: number
  /** Tasks that start after they are due, and can not move before they have other dates: the first ones, and how many more there are. */
  misdated?: { titles: string[]; more: number }
  fingerprint: string
}

/** Says what a mapping would do, and does it only if that is still the same. */
export const reconcileLegacy = change<
  (input: LegacyMapping & { apply: boolean; fingerprint?: string | null }) => LegacyPreview
>({
  isRead: ({ apply }) => !apply,
})
